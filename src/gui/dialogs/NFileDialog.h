#pragma once

#include "gui/controls/NContainer.h"
#include "gui/core/NWindow.h"
#include "gui/dialogs/NFileSelector.h"

class NButton;
class NEdit;
class NMenu;

/**
 * Lets the user choose a file to load, or a name to save one. Under the same name it opens where it was left.
 *
 *     NFileDialog dialog(&editor, "presetio", NTranslate("Load"), NFileDialog::Mode::Load,
 *                        {{NTranslate("Presets"), {"npreset"}}});
 *     if (const auto path = dialog.Run()) Load(*path);
 */
class NFileDialog : public NWindow {
public:
    enum class Mode { Load, Save };

    NFileDialog(NControl* owner, NString name, NString title, Mode mode, NList<NFileFilter> filters = {},
                const NString& rootPath = {});
    ~NFileDialog() override;

    /** Waits for the user. The path is that of the chosen file, if there is one. */
    std::optional<NString> Run();

    /** Where it opens when it was never used before, in place of the user's documents. */
    void SetPath(NString path);
    void SetFileName(const NString& fileName);
    /** Has room for more controls, which keep their state, too. */
    NContainer& GetCustomArea() const { return customArea_; }

    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

private:
    void AddPathRow();
    NLayout& AddLowestRow();
    void AddButtons();
    void AddFilterButton();
    void AddFileNameRow();

    NString GetFileName() const;
    NString GetFilePath() const;
    NList<NFileFilter> GetCurrentFilter() const;
    NString GetFilterText(int index) const;
    void ApplyFilter(int index);
    void ShowFilterMenu();
    void TakeFilter();

    void ShowPath();
    void GoToPath();
    void FollowPath();
    void TakeFocusedFile();
    void AcceptFocusedFile();
    void Accept();
    bool CanTake(const NString& path);

    const NList<NFileFilter> filters_;
    int filterIndex_ = 0;
    NFileSelector& selector_;
    NContainer& customArea_;
    NEdit* path_ = nullptr;
    NEdit* fileName_ = nullptr;  // the name to save as; null in dialogs that open files
    NButton* filterButton_ = nullptr;
    std::unique_ptr<NMenu> filterMenu_;
};
