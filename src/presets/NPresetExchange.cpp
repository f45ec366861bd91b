#include "presets/NPresetExchange.h"

#include <algorithm>
#include <optional>

#include "core/NDateTime.h"
#include "core/NException.h"
#include "core/NHex.h"
#include "core/NTranslate.h"
#include "net/NHTTPStream.h"
#include "presets/NPresetItems.h"
#include "streams/NHexaStream.h"
#include "streams/NMemoryStream.h"
#include "streams/NPartStream.h"
#include "xml/NUpdateXMLFile.h"
#include "xml/NXMLItemTreeIterator.h"

namespace {

std::int64_t GetIndex(const NXMLItem& item, const NString& otherwise) {
    constexpr std::int64_t most = 1 << 30;
    return std::min(item.GetAttribute(NExchangeIndex, otherwise).ToInteger(), most);
}

bool HoldsNothing(const NXMLItem& item) { return item == NXMLItem(item.name); }

bool IsUnsent(const NXMLItem& item) { return item.IsNamed("preset") && !item.FindAttribute(NExchangeIndex); }

[[noreturn]] void ThrowNoAccess() {
    throw NException(NTranslate("Could not access the preset exchange server."));
}

/** Presets of many users take their time where the connection is slow. */
void Ask(NHTTPStream& service, const NPresetExchange& exchange, const std::vector<NAttribute>& form) {
    service.wait.limit = std::chrono::minutes(5);
    service.wait.onWait = exchange.onWait;
    service.ConnectPost(NParseURL(exchange.page), form);
}

/** What the service has to offer. */
NXMLItem Receive(const NPresetExchange& exchange) {
    constexpr int mostBytes = 1 << 26;
    NHTTPStream reply;
    Ask(reply, exchange, {{"id", exchange.kind}, {"cmd", "receive"}});
    exchange.onProgress(1);
    if (!reply.Open()) ThrowNoAccess();

    NPartStream text(reply, mostBytes);
    NHexaStream bytes(text);
    NMemoryStream compressed;
    bytes.CopyTo(compressed);
    compressed.Seek(0);
    NXMLItem received;
    received.LoadCompressed(compressed);
    return received;
}

/** Deletes what came with earlier exchanges. Returns the highest index; nothing when a preset has no name. */
std::optional<std::int64_t> DeleteKnown(NXMLItem& received, std::int64_t firstNewIndex) {
    std::int64_t highest = 0;
    for (NXMLItemTreeIterator walk(received); const NXMLItem* item = walk.Next();) {
        if (!item->IsNamed("preset")) continue;
        if (!item->FindAttribute("name")) return {};
        const std::int64_t index = GetIndex(*item, "-1");
        highest = std::max(highest, index);
        if (index < firstNewIndex) walk.DeleteCurrent();
    }
    return highest;
}

/** Presets that never got a name of their own stay at home. */
bool IsWorthSending(const NXMLItem& preset) {
    if (!IsUnsent(preset)) return false;
    const NString name = preset.GetRequiredAttribute("name");
    return !name.IsEmpty() && name.Find("preset") < 0;
}

void Send(const NPresetExchange& exchange, const NXMLItem& presets) {
    NMemoryStream compressed;
    presets.SaveCompressed(compressed);
    NHTTPStream reply;
    Ask(reply, exchange, {{"id", exchange.kind}, {"cmd", "send"}, {"data", NHexText(compressed.GetBytes())}});
    NString answer;
    NGuard([&] {
        if (reply.Open()) NPartStream(reply, 80).ReadTextLine(answer);
    });
    answer.Trim();
    if (!answer.EqualsNoCase("OK")) ThrowNoAccess();
}

/** Returns the presets that need not be sent again. */
std::vector<NXMLItem> SendNew(const NPresetExchange& exchange, NXMLItem presets) {
    std::vector<NXMLItem> unsent;
    bool isWorthIt = false;
    for (NXMLItemTreeIterator walk(presets); const NXMLItem* item = walk.Next();) {
        if (!item->IsNamed("preset")) continue;
        if (IsUnsent(*item)) unsent.push_back(*item);
        if (IsWorthSending(*item))
            isWorthIt = true;
        else
            walk.DeleteCurrent();
    }
    if (!isWorthIt) return {};

    // Folders without a preset to send stay at home: their names may tell whose presets are in them.
    for (NXMLItemTreeIterator walk(presets); const NXMLItem* item = walk.Next();)
        if (item->IsNamed("Directory") && NListPresets(*item).empty()) walk.DeleteCurrent();
    Send(exchange, presets);
    return unsent;
}

void SetTimeOfExchange(NXMLItem& presets, const NXMLItem& beginning) {
    if (presets.name.IsEmpty()) presets = beginning;
    presets.SetAttribute("LastOnlineExchange", NDateTime::LocalTime().ToString());
}

using ItemsByName = NSortedByName<NXMLItem*>;

ItemsByName IndexByName(NXMLItem& folder, const NString& kind) {
    std::vector<ItemsByName::Entry> entries;
    for (NXMLItem& item : folder.SubItems(kind))
        entries.push_back({item.GetRequiredAttribute("name"), &item});
    return ItemsByName(std::move(entries));
}

}  // namespace

int NRunOnlinePresetExchange(const NPresetExchange& exchange) {
    NParseURL(exchange.page);  // refuses addresses that cannot be used, before all failures look alike
    const NXMLItem before = NReadSharedXMLFile(exchange.file);
    exchange.onProgress(0);
    NXMLItem received;
    NGuard([&] { received = Receive(exchange); });
    exchange.onWait();  // throws again when the caller has ended it
    if (HoldsNothing(received)) {
        const auto setTime = [&](NXMLItem& presets) { SetTimeOfExchange(presets, exchange.beginning); };
        NUpdateXMLFile(exchange.file, setTime, NXMLForm::Compact);
        ThrowNoAccess();
    }
    exchange.onProgress(2);
    const std::optional<std::int64_t> highestIndex = DeleteKnown(received, GetIndex(before, "0"));
    if (!highestIndex) return 0;
    exchange.onProgress(3);
    const std::vector<NXMLItem> sent = SendNew(exchange, before);
    exchange.onProgress(4);

    int added = 0;
    const auto update = [&](NXMLItem& presets) {
        SetTimeOfExchange(presets, exchange.beginning);
        added = NMergeExchangedPresets(presets, received, *highestIndex + 1);
        for (NXMLItemTreeIterator walk(presets); NXMLItem* item = walk.Next();)
            if (IsUnsent(*item) && std::ranges::find(sent, *item) != sent.end())
                item->SetAttribute(NExchangeIndex, 0);
        presets.SetAttribute(NExchangeIndex, *highestIndex + 1);
    };
    NUpdateXMLFile(exchange.file, update, NXMLForm::Compact);
    return added;
}

int NMergeExchangedPresets(NXMLItem& presets, const NXMLItem& received, std::int64_t exchangeIndex) {
    int added = 0;
    const auto knownPresets = IndexByName(presets, "preset"),
               knownFolders = IndexByName(presets, "Directory");
    for (const NXMLItem& preset : received.SubItems("preset")) {
        if (knownPresets.Find(preset.GetRequiredAttribute("name"))) continue;
        presets.subItems.push_back(preset);
        presets.subItems.back().SetAttribute(NExchangeIndex, exchangeIndex);
        ++added;
    }
    for (const NXMLItem& folder : received.SubItems("Directory")) {
        NXMLItem* const* known = knownFolders.Find(folder.GetRequiredAttribute("name"));
        NXMLItem& target = known ? **known : presets.AddSubItem("Directory");
        if (!known) target.attributes = folder.attributes;
        added += NMergeExchangedPresets(target, folder, exchangeIndex);
    }
    return added;
}
