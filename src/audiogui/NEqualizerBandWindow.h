#pragma once

#include "audiogui/NEditSource.h"
#include "dsp/NEqualizer.h"
#include "gui/controls/NContainer.h"
#include "gui/core/NWindow.h"
#include "gui/dialogs/NFileDialog.h"

class NButton;
class NCheckBox;
class NControlValue;
class NValue;

/** All settings of a band. What the user changes is heard at once, and told by OnNotify. */
class NEqualizerBandWindow : public NWindow {
public:
    struct Options {
        NContainer::ValueControl valueControl = NContainer::ValueControl::ValueButton;
        bool hasFileButtons = false;  // buttons that load and save bands
    };

    /** What the source refers to has to live as long. */
    NEqualizerBandWindow(NControl& owner, NEditSource<NEqualizer> source, int index, const Options& options);
    ~NEqualizerBandWindow() override;

    /** Shows what the settings are now. */
    void Actualise() override;

private:
    static constexpr int typeCount = std::size(NEnumNames<NAudioFilters::FilterType>);

    void AddButtons();
    void AddTypes();
    void AddGeneralPanel();
    void AddHarmonicsPanel();
    NContainer& AddPanel(const NString& name);
    void AddForm(NContainer& panel) const;
    /** Sliders and knobs stand side by side. */
    int GetColumnCount() const {
        return options_.valueControl == NContainer::ValueControl::ValueButton ? 2 : 6;
    }
    template <class T>
    NControlValue& AddValue(NContainer& panel, const NString& name, T NEqualizerBand::*setting,
                            std::unique_ptr<NValue> value);
    void UpdateTypes();

    template <class Change> void Edit(const Change& change);
    template <class T> void Apply(T NEqualizerBand::*setting);
    void CopyBand() const;
    void PasteBand();
    std::optional<NString> ChooseFile(const NString& title, NFileDialog::Mode mode);
    void LoadBand();
    void SaveBand();
    NEqualizerBand ReadBand() const;
    NXMLItem GetDocument() const;
    void TakeDocument(NXMLItem document);

    const NEditSource<NEqualizer> source_;
    const Options options_;
    const int index_;
    NEqualizerBand band_;  // what the controls show and change
    NContainer& page_;
    int type_ = 0;

    std::array<NButton*, typeCount> types_{};
    std::vector<NControlValue*> values_;
    NControlValue* gain_ = nullptr;
    NControlValue* width_ = nullptr;
    NControlValue* order_ = nullptr;
    std::array<NCheckBox*, NEqualizerBand::harmonicCount> harmonics_{};
};
