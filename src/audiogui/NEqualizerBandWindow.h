#pragma once

#include "audiogui/NEqualizerSource.h"
#include "gui/core/NWindow.h"

class NButton;
class NCheckBox;
class NContainer;
class NControlValue;
class NValue;

/** All settings of a band. What the user changes is heard at once, and told by OnNotify. */
class NEqualizerBandWindow : public NWindow {
public:
    /** What the source refers to has to live as long. */
    NEqualizerBandWindow(NControl& owner, NEqualizerSource source, int index);
    ~NEqualizerBandWindow() override;

    /** Shows what the settings are now. */
    void Actualise() override;

private:
    static constexpr int typeCount = std::size(NEnumNames<NAudioFilters::FilterType>);

    void AddTypes();
    void AddGeneralPanel();
    void AddHarmonicsPanel();
    NContainer& AddPanel(const char* name);
    template <auto setting>
    NControlValue& AddValue(NContainer& panel, const char* caption, std::unique_ptr<NValue> value);
    void UpdateTypes();

    template <class Change> void Edit(const Change& change);
    template <auto setting> void Apply();
    void ApplyType();
    void ApplyHarmonic(const NOnNotifyParams& change);
    void InvertGain();
    void CopyBand() const;
    void PasteBand();

    const NEqualizerSource source_;
    const int index_;
    NEqualizerBand band_;  // what the controls show and change
    int type_ = 0;

    std::array<NButton*, typeCount> types_{};
    std::vector<NControlValue*> values_;
    NControlValue* gain_ = nullptr;
    NControlValue* width_ = nullptr;
    NControlValue* order_ = nullptr;
    std::array<NCheckBox*, NEqualizerBand::harmonicCount> harmonics_{};
};
