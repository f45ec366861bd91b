#include "gui/help/NDocumentation.h"

#include "core/NTranslate.h"
#include "gui/content/NSTMLToHTML.h"
#include "gui/controls/NButton.h"
#include "gui/core/NStyle.h"
#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"
#include "gui/draw/NDrawer.h"
#include "gui/draw/NPNGCodec.h"
#include "module/NModule.h"
#include "streams/NEncoding.h"
#include "streams/NFile.h"
#include "streams/NStdFileStream.h"

static constexpr NString images = "images";

/** What stands between two texts, or nothing. */
static NString FindBetween(const NString& text, const NString& before, const NString& after) {
    const int start = text.Find(before);
    if (start < 0) return {};
    const NString rest = text.Mid(start + before.Length());
    return rest.Mid(0, std::max(rest.Find(after), 0));
}

/** Puts something in the place of each icon. */
static NString ReplaceIcons(NString markup, const NString& by) {
    for (int start = 0; (start = markup.Find("<img icon", start)) >= 0; start += by.Length()) {
        const int end = markup.Find(u'>', start);
        markup.Delete(start, end < 0 ? NString::toEnd : end + 1 - start);
        markup.Insert(start, by);
    }
    return markup;
}

NDocumentation::NDocumentation(NControl& control, NString path)
    : control_(control),
      path_(std::move(path)),
      folder_(NFile::ExtractDirectory(path_)),
      window_(control.GetWindow().CaptureImage()) {}

void NDocumentation::Write() {
    DeleteOldImages();
    NFile::CreatePath(NFile::CombinePath(folder_, images + "/controls"));
    WriteHead();
    WriteControl(control_);
    WriteText("GENDOC_MIDI");
    for (int number = 1; number <= 9; ++number) WriteText(NFormatText("GENDOC_{0}", number));
    if (DescribesKinds()) WriteKinds();
    WriteText("DEND");
    WriteText("GENDOC_OUTRO");
    WriteLine("</body>");

    NStdFileStream file(path_, NStdFileStream::Mode::Create);
    file.Write(NBytesOf(NToUTF8(page_)));
    file.Close();
}

/** The folder may hold other files of the user, so only what the old page shows goes. */
void NDocumentation::DeleteOldImages() const {
    if (!NFile::Exists(path_)) return;
    NString rest = NStdFileStream(path_).ReadAllText();
    const NString source = "src=\"" + images + "/";
    for (int start; (start = rest.Find(source)) >= 0;) {
        rest = rest.Mid(start + source.Length());
        const NString name = rest.Mid(0, std::max(rest.Find(u'"'), 0));
        const bool isOurs = name.EndsWith(".png") && name.Find("..") < 0;
        const NString file = NFile::CombinePath(folder_, images + "/" + name);
        if (isOurs && NFile::Exists(file)) NFile::Delete(file);
    }
}

/** The name of the product, which is that of its folder. */
static NString GetProductName() { return NFile::ExtractFileName(NWindows::Get().GetDataFolder()); }

void NDocumentation::WriteHead() {
    WriteLine("<!DOCTYPE HTML PUBLIC \"-//W3C//DTD HTML 4.01 Transitional//EN\">");
    WriteLine("<html>");  // desktops may open XHTML in other programs than the browser
    WriteLine("<head>");
    WriteLine("<title>" + GetProductName() + "</title>");
    WriteText("DTAGS");
    WriteLine("<link rel=\"stylesheet\" href=\"styles.css\" type=\"text/css\" />");
    WriteLine("</head>");
    WriteLine("<body>");
    WriteText("GENDOC_INTRO");
    WriteText("DBEGIN");
    if (control_.isMainWindow) WriteText("DBEGINMAIN");
}

/** One of the texts that belong to every documentation, if there is one. */
void NDocumentation::WriteText(const NString& name) {
    const NString text = NModule::LoadDocumentation(name);
    if (!text.IsEmpty()) WriteLine(text);
}

void NDocumentation::WriteControl(NControl& control) {
    NXMLItem help;
    control.SaveHelpInfo(help);
    WriteControlSection(control, help.GetAttribute("info"));
    if (control.GetCaptionType() != NCaptionType::None)
        for (const auto& button : control.GetCaptionButtons()) WriteCaptionButton(control, *button);
    WriteKind(control, help);
    for (NControl* child : control.GetChildren())
        if (child->isDocumented && child->IsVisible() && !child->belongsToStyle) WriteControl(*child);
}

static bool IsGroup(const NControl& control) {
    const NControlType type = control.GetControlType();
    return type == NControlType::Window || type == NControlType::Panel || type == NControlType::Control;
}

static NString GetTitle(const NControl& control, const NString& info) {
    if (control.isMainWindow) return GetProductName();
    const NString title = FindBetween(info, "<name>", "</name>");
    const bool isUnnamedWindow = title.IsEmpty() && control.GetControlType() == NControlType::Window;
    return isUnnamedWindow ? control.GetName() : title;
}

void NDocumentation::WriteControlSection(const NControl& control, const NString& info) {
    const bool isGroup = IsGroup(control);
    const NString title = GetTitle(control, info);
    if (info.IsEmpty() && (!isGroup || title.IsEmpty())) return;
    const bool isLikeLast = !info.IsEmpty() && info == std::exchange(lastInfo_, info);
    if (isLikeLast) return;

    constexpr int smallestPicture = 8, highestInLine = 100;
    const NSize size = control.GetSize();
    const bool isLarge = isGroup || control.isHelpGroup || size.height > highestInLine;
    const NString image = SaveControlImage(control);
    if (isLarge && std::max(size.width, size.height) >= smallestPicture) {
        const NString level = NString::Borrow(control.GetControlType() == NControlType::Window ? "h1" : "h2");
        WriteLine("\n<" + level + ">" + ReplaceIcons(title, image) + "</" + level + ">\n" + image);
    } else {
        WriteHeading(title, image);
    }
    WriteInfo(info);
}

/** The image goes where the title has its icons, or before it. */
void NDocumentation::WriteHeading(const NString& title, const NString& image) {
    const NString shown = ReplaceIcons(title, image);
    WriteLine("\n<h3>" + (shown == title ? image + "\n" + title : shown) + "</h3>");
}

void NDocumentation::WriteInfo(const NString& info) {
    if (!info.IsEmpty()) WriteLine("<p>\n" + NSTMLToHTML(ReplaceIcons(info, "the")) + "\n</p>");
}

void NDocumentation::WriteCaptionButton(const NControl& control, const NCaptionButton& button) {
    const NString title = FindBetween(button.help, "<name>", "</name>");
    if (!button.isVisible || title.IsEmpty()) return;
    WriteHeading(title, SaveButtonImage(control, button));
    WriteInfo(button.help);
}

/** The page of the whole editor does so for its dialogs. */
bool NDocumentation::DescribesKinds() const {
    return control_.GetParent() || !control_.GetWindow().GetOwner();
}

/** Each kind of control is described once, at the end. */
void NDocumentation::WriteKind(const NControl& control, const NXMLItem& help) {
    const NString title = help.GetAttribute("controlname");
    if (title.IsEmpty() || !DescribesKinds() || kinds_.Find(title)) return;

    NString section = "<h2>" + title + "</h2>\n" + SaveControlImage(control, "controls/") +
                      "\n<div class=\"controltypeinfo\">" + help.GetAttribute("control") + "</div>\n<ul>";
    for (const NXMLItem& item : help.SubItems("controlitem")) section += "<li>" + item.text + "</li>\n";
    kinds_.Set(title, NSTMLToHTML(section + "</ul>"));
}

void NDocumentation::WriteKinds() {
    WriteLine("\n<h1>Control specification</h1>\n");
    WriteLine(NTranslate(
        "<p>This is what all controls have in common. Most important of all: point at a control and press "
        "F1, or click any question mark, to read what it does and how to use it. If F1 does not work, "
        "another application may be using it: try it with Ctrl, Alt or Shift.</p>"));
    for (const auto& [title, section] : kinds_) WriteLine(section + "\n");
}

NString NDocumentation::SaveControlImage(const NControl& control, const NString& folder) {
    NBitmap image(control.GetSize());
    NDrawer(image).BitBlt(image.GetRect(), window_, control.GetWindowOrigin(), 255, NColorOp::Copy);
    return SaveImage(image, control.GetPath(), folder);
}

NString NDocumentation::SaveButtonImage(const NControl& control, const NCaptionButton& button) {
    const NStyle& style = control.GetStyle();
    if (const NButton* shown = style.GetMirrorCaptionButton(control, button)) return SaveControlImage(*shown);

    NBitmap nothing({1, 1});
    NDrawer measuring(nothing, style);
    NBitmap image(button.caption->CalcSizeWithBorders(measuring));
    NDrawer drawer(image, style);
    button.caption->Draw(drawer, image.GetRect());
    return SaveImage(image, control.GetPath() + "_" + button.name, {});
}

/** The name of a control as that of a file, on any system and in any browser. */
static NString MakeFileName(const NString& name) {
    constexpr int longest = 200;
    NStringBuilder fileName;
    for (const char16_t character : name.Mid(0, longest)) {
        const bool isPlain = character < 128 && std::isalnum(character);
        fileName.Add(isPlain ? character : u'_');
    }
    return fileName.Take();
}

NString NDocumentation::SaveImage(const NBitmap& image, const NString& name, const NString& folder) {
    if (image.GetSize().IsEmpty()) return {};
    const NString base = images + "/" + folder + MakeFileName(name);
    NString address = base + ".png";
    for (int number = 0; NFile::Exists(NFile::CombinePath(folder_, address)); ++number)
        address = NFormatText("{0}{1}.png", base, number);

    NStdFileStream file(NFile::CombinePath(folder_, address), NStdFileStream::Mode::Create);
    NPNGCodec::Write(image, file);
    file.Close();
    return "<img src=\"" + address + "\" />";
}
