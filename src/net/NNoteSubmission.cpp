#include "net/NNoteSubmission.h"

#include "core/NDateTime.h"
#include "core/NException.h"
#include "core/NTranslate.h"
#include "net/NHTTPStream.h"
#include "streams/NMD5Stream.h"
#include "streams/NMemoryStream.h"
#include "streams/NPartStream.h"

/** The product is taken modulo 2^32. */
static NString MakeNumericIdText(int multiplier) {
    const auto product = static_cast<std::uint32_t>(multiplier) * NDateTime::SystemTime().year;
    return NString::FromInteger(static_cast<std::int32_t>(product));
}

/** What the service answers. Nothing when it cannot be reached, or a web page comes in its place. */
static std::optional<NString> Post(const NURL& page, const std::vector<NAttribute>& form,
                                   const std::function<void()>& onWait) {
    return NGuard(std::optional<NString>(), [&]() -> std::optional<NString> {
        constexpr int longestAnswer = 1 << 16;
        NHTTPStream reply;
        reply.wait.onWait = onWait;
        reply.ConnectPost(page, form);
        if (!reply.Open()) return {};
        NString answer = NPartStream(reply, longestAnswer).ReadAllText();
        answer.Trim();
        if (answer.Find(u'<') >= 0) return {};
        return answer;
    });
}

void NSubmitNote(const NNoteService& service, const NNote& note, const std::function<void()>& onWait) {
    if (note.text.IsEmpty()) throw NException(NTranslate("You have not written a note."));

    const NString key = MakeNumericIdText(service.keyMultiplier);
    std::vector<NAttribute> form = {{"email", note.email},
                                    {"text", note.text},
                                    {"subject", note.subject},
                                    {"hash", NMD5Stream::HashText(key + note.subject + note.email)}};
    if (!note.attachmentName.IsEmpty()) {
        form.push_back({"attachementname", note.attachmentName});
        form.push_back(
            {NString::Borrow(note.isAttachmentHex ? "attachementhex" : "attachement"), note.attachment});
    }

    const std::optional<NString> problem = Post(NParseURL(service.page), form, onWait);
    onWait();  // throws again when the caller has ended it
    if (!problem)
        throw NException(NTranslate(
            "The service cannot be reached. Please check your internet connection, or try again later."));
    if (!problem->IsEmpty()) throw NException(*problem);
}

void NSubmitPreset(const NNoteService& service, const NString& plugin, const NPresetAuthor& author,
                   const NXMLItem& settings, const std::function<void()>& onWait) {
    NXMLItem document("TESTINGPRESET");
    NXMLItem& preset = document.subItems.emplace_back(settings);
    preset.name = "preset";
    preset.SetAttribute("name", "TEST " + author.name);

    NString text = "TESTING PRESET\n";
    const auto addLine = [&](const NString& label, const NString& value) {
        if (!value.IsEmpty()) text += label + ": " + value + "\n";
    };
    NXMLItem& origin = document.AddSubItem("AUTHOR");
    const struct {
        NString label, attribute, value;
    } lines[] = {
        {"Name", "Name", author.name}, {"E-mail", "Email", author.email}, {"WWW", "WWW", author.website}};
    for (const auto& [label, attribute, value] : lines) {
        addLine(label, value);
        if (!value.IsEmpty()) origin.SetAttribute(attribute, value);
    }
    addLine("Notes", author.notes);
    origin.text = author.notes;

    NMemoryStream file;
    document.SaveToStream(file, NXMLForm::Compact);
    file.Seek(0);
    NSubmitNote(service,
                {.subject = (plugin + " (preset)").ToUpper(),
                 .text = text,
                 .email = author.email,
                 .attachmentName = plugin + "presets" + NDateTime::LocalTime().ToString() + ".xml",
                 .attachment = file.ReadAllHex(),
                 .isAttachmentHex = true},
                onWait);
}
