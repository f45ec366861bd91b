#include "values/NUnitTexts.h"

#include "core/NFormat.h"
#include "core/NRound.h"

namespace {

constexpr double almostNothing = 1e-50;
constexpr double rounding = 1 + 1e-6;  // controls and hosts may hand back a little less than was typed
constexpr int notesInOctave = 12;
constexpr NString noteNames[notesInOctave] = {"C",  "C#", "D",  "D#", "E",  "F",
                                              "F#", "G",  "G#", "A",  "A#", "B"};

}  // namespace

NString NFormatPercentage(double fraction) {
    return NFormatText(NString::Borrow(std::abs(fraction) * rounding < 0.01 ? "{0.2}%" : "{0.1}%"),
                       fraction * 100);
}

NString NFormatTimeMS(double seconds) {
    const double magnitude = std::abs(seconds) * rounding, ms = seconds * 1000;
    if (magnitude < almostNothing) return "0 ms";
    if (magnitude < 0.0001) return NFormatText("{0.3} ms", ms);
    if (magnitude < 0.001) return NFormatText("{0.2} ms", ms);
    if (magnitude < 0.01) return NFormatText("{0.1} ms", ms);
    return NFormatText("{0.0} ms", NRound(ms * rounding));
}

NString NFormatTimeMSOrAuto(double seconds) {
    return std::abs(seconds) < almostNothing ? NString("Auto") : NFormatTimeMS(seconds);
}

NString NFormatVolumeNumber(double amplitude) {
    if (std::abs(amplitude) < almostNothing) return "silence";
    const double db = 20 * std::log10(amplitude);
    return NString::FromDouble(db, std::abs(db) * rounding < 10 ? 2 : 1);
}

NString NFormatVolume(double amplitude) {
    const NString number = NFormatVolumeNumber(amplitude);
    return std::abs(amplitude) < almostNothing ? number : number + " dB";
}

NString NFormatGain(double db) { return NFormatText("{+0.2} dB", db); }

NString NFormatFrequency(double hertz) {
    const double magnitude = std::abs(hertz) * rounding;
    if (magnitude < 1e-5) return "0 Hz";
    if (magnitude < 1) return NFormatText("{0.4} Hz", hertz);
    if (magnitude < 10) return NFormatText("{0.2} Hz", hertz);
    if (magnitude < 100) return NFormatText("{0.1} Hz", hertz);
    if (magnitude < 10000) return NFormatText("{0.0} Hz", NRound(hertz));
    return NFormatText("{0.1} kHz", hertz * 0.001);
}

NString NFormatFrequencyLog(double exponent) { return NFormatFrequency(std::pow(10, exponent)); }

NString NFormatNote(double hertz) {
    constexpr int lowestOctave = -100;
    const double semitones = notesInOctave * (std::log2(hertz / NFrequencyOfC5) + 5 - lowestOctave);
    if (!std::isfinite(semitones) || semitones < -0.5) return {};

    const int note = static_cast<int>(NRound(semitones));
    return NFormatText("{0}{1} ({2+.0} cents)", noteNames[note % notesInOctave],
                       note / notesInOctave + lowestOctave, NRound((semitones - note) * 100));
}

NString NFormatMIDINote(int note) {
    if (note < 0) return {};
    return noteNames[note % notesInOctave] + NString::FromInteger(note / notesInOctave);
}

NString NFormatPitch(double ratio) { return NFormatText("{0+.2}", ratio); }

NString NFormatPan(double pan) {
    if (std::abs(pan) < almostNothing) return "center";
    return NFormatText(NString::Borrow(pan < 0 ? "{0.0}% left" : "{0.0}% right"),
                       NRound(std::abs(pan) * 100));
}

NString NFormatDegrees(double turns) {
    if (std::abs(turns) < almostNothing) return u"0\u00B0 (0%)";
    return NFormatText(u"{0.0}\u00B0 ({1.1}%)", NRound(turns * 360), turns * 100);
}

NString NNormalizeNumbers(const NString& typed) {
    const auto isDigit = [&](int index) {
        return index >= 0 && index < typed.Length() && typed[index] >= u'0' && typed[index] <= u'9';
    };
    const auto separatesGroups = [&](int index) {
        constexpr std::u16string_view separators = u" \u00A0\u2009\u202F'\u2019";  // blanks and apostrophes
        return separators.find(typed[index]) != separators.npos && isDigit(index - 1) && isDigit(index + 1) &&
               isDigit(index + 2) && isDigit(index + 3) && !isDigit(index + 4);
    };
    NString normal;
    for (int index = 0; index < typed.Length(); ++index)
        if (!separatesGroups(index)) normal += typed[index] == u',' ? u'.' : typed[index];
    return normal;
}

double NReadNumber(const NString& text) {
    int length = 0;
    const double number = NNormalizeNumbers(text).ToDouble(&length);
    return length > 0 ? number : NAN;
}

double NReadPercentage(const NString& text) { return NReadNumber(text) * 0.01; }

double NReadTimeMS(const NString& text) {
    const double number = NReadNumber(text);
    const auto holds = [&](const NString& unit) { return text.Find(unit) >= 0; };
    if (holds("us") || holds(u"\u00B5") || holds(u"\u03BC")) return number * 1e-6;  // both are written as mu
    return holds("s") && !holds("m") ? number : number * 1e-3;
}

double NReadVolume(const NString& text) {
    return text.EqualsNoCase("silence") ? 0 : std::pow(10, NReadNumber(text) * 0.05);
}

double NReadFrequency(const NString& text) { return NReadNumber(text) * (text.Find("k") >= 0 ? 1000 : 1); }

double NReadMIDINote(const NString& text) {
    constexpr int noteCount = 128;
    for (int note = 0; note < noteCount; ++note)
        if (text.EqualsNoCase(NFormatMIDINote(note))) return note;
    return NReadNumber(text);
}

double NReadPan(const NString& text) {
    return text.EqualsNoCase("center") ? 0 : NReadNumber(text) * (text.Find("left") >= 0 ? -0.01 : 0.01);
}

double NReadDegrees(const NString& text) { return NReadNumber(text) / 360; }
