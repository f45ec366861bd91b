#pragma once

#include "core/NSortedByName.h"
#include "gui/draw/NBitmap.h"

class NCaptionButton;
class NControl;
class NXMLItem;

/**
 * Writes what controls tell about themselves as an HTML page, with their pictures in the folder "images"
 * beside it:
 *
 *     NDocumentation(window, "/home/ada/Documents/manual.htm").Write();
 */
class NDocumentation {
public:
    NDocumentation(NControl& control, NString path);

    /** Replaces an older page, and the pictures that it shows. */
    void Write();

private:
    void DeleteOldImages() const;
    void WriteHead();
    void WriteText(const NString& name);

    void WriteControl(NControl& control);
    void WriteControlSection(const NControl& control, const NString& info);
    void WriteCaptionButton(const NControl& control, const NCaptionButton& button);
    void WriteHeading(const NString& title, const NString& image);
    void WriteInfo(const NString& info);
    bool DescribesKinds() const;
    void WriteKind(const NControl& control, const NXMLItem& help);
    void WriteKinds();
    void WriteLine(const NString& line) { page_ += line + "\n"; }

    // Each saves an image and returns the tag that shows it.
    NString SaveControlImage(const NControl& control, const NString& folder = {});
    NString SaveButtonImage(const NControl& control, const NCaptionButton& button);
    NString SaveImage(const NBitmap& image, const NString& name, const NString& folder);

    NControl& control_;
    const NString path_;
    const NString folder_;
    const NBitmap window_;
    NString page_;
    NString lastInfo_;              // neighbours that share a text are described once
    NSortedByName<NString> kinds_;  // a section for each kind of control that there is
};
