#pragma once

#include "xml/NMLParser.h"

/**
 * Reads what is left of a damaged document. Each tag counts by itself, so that reading goes on behind the
 * damage. What that has cut is left out, since half a preset is none; folders stay.
 *
 *     NXMLSalvager(presets).Read(markup);
 */
class NXMLSalvager final : private NMLParser {
public:
    explicit NXMLSalvager(NXMLItem& root) : open_{&root} {}

    void Read(std::string_view markup);

private:
    bool OnElement(const NString& name, NAttributes& attributes, bool isClosing) override;
    void OnText(NString text) override;

    void Open(const NString& name, NAttributes& attributes);
    void Close(const NString& name);
    void ClosePreset();
    bool IsInFolder() const;
    void ReturnToFolder();

    std::vector<NXMLItem*> open_;  // from the root on, which stays open
    bool hasRoot_ = false;         // whether its start has been read
    bool isCut_ = false;           // the preset that is open
    std::size_t itemCount_ = 0;
};
