#include "core/NDateTime.h"

#include <chrono>
#include <ctime>

#include "core/NException.h"
#include "core/NFormatParser.h"
#include "core/NTranslate.h"

namespace {

constexpr NString dateFormat = "{0:04}-{1:02}-{2:02}";
constexpr NString timeFormat = "{0:02}:{1:02}:{2:02}";
constexpr NString fractionFormat = "{0:02}:{1:02}:{2:02}.{3:06}";

constexpr std::chrono::sys_days firstDay = std::chrono::year(1) / 1 / 1;

NDateTime Now(std::tm* (*split)(const std::time_t*, std::tm*)) {
    using namespace std::chrono;
    const auto now = time_point_cast<microseconds>(system_clock::now());
    const std::time_t seconds = floor<std::chrono::seconds>(now).time_since_epoch().count();
    std::tm parts{};
    split(&seconds, &parts);

    NDateTime result;
    result.hour = static_cast<std::uint8_t>(parts.tm_hour);
    result.minute = static_cast<std::uint8_t>(parts.tm_min);
    result.second = static_cast<std::uint8_t>(parts.tm_sec);
    result.microseconds = static_cast<std::int32_t>(now.time_since_epoch().count() % 1'000'000);
    result.year = static_cast<std::int16_t>(parts.tm_year + 1900);
    result.month = static_cast<std::uint8_t>(parts.tm_mon + 1);
    result.day = static_cast<std::uint8_t>(parts.tm_mday);
    return result;
}

}  // namespace

NDateTime NDateTime::LocalTime() { return Now(localtime_r); }
NDateTime NDateTime::SystemTime() { return Now(gmtime_r); }

NDateTime NDateTime::Parse(NString text) {
    text.Trim();
    const int blank = text.Find(u' ');
    if (blank < 0) throw NException("Invalid datetime format.");

    NDateTime result;
    result.ParseDate(text.Mid(0, blank));
    result.ParseTime(text.Mid(blank + 1));
    return result;
}

void NDateTime::ParseDate(const NString& text) {
    year = 1980;
    month = day = 1;
    NFormatParser(dateFormat, text) >> year >> month >> day;
}

void NDateTime::ParseTime(const NString& text) {
    hour = minute = second = 0;
    microseconds = 0;
    NFormatParser(fractionFormat, text) >> hour >> minute >> second >> microseconds;
}

NString NDateTime::ToString() const { return DateToString() + " " + TimeToString(); }

NString NDateTime::DateToString() const { return NFormatText(dateFormat, year, month, day); }

NString NDateTime::TimeToString(bool withFraction) const {
    return NFormatText(withFraction ? fractionFormat : timeFormat, hour, minute, second, microseconds);
}

int NDateTime::DateToDayNumber() const {
    using namespace std::chrono;
    const sys_days firstOfMonth = std::chrono::year(year) / std::clamp<int>(month, 1, 12) / 1;
    return static_cast<int>((firstOfMonth - firstDay).count()) + day - 1;
}

void NDateTime::DayNumberToDate(int dayNumber) {
    const std::chrono::year_month_day date(firstDay + std::chrono::days(dayNumber));
    year = static_cast<std::int16_t>(static_cast<int>(date.year()));
    month = static_cast<std::uint8_t>(static_cast<unsigned>(date.month()));
    day = static_cast<std::uint8_t>(static_cast<unsigned>(date.day()));
}

std::int64_t NDateTime::ToSeconds() const {
    return ((DateToDayNumber() * 24LL + hour) * 60 + minute) * 60 + second;
}

NString NFormatTimeSpan(std::int64_t seconds) {
    const std::int64_t minutes = seconds / 60, hours = minutes / 60, days = hours / 24;
    if (days >= 1) return NFormatText(NTranslate("{0} days, {1} hours"), days, hours % 24);
    if (hours >= 1) return NFormatText(NTranslate("{0} hours, {1} min"), hours, minutes % 60);
    return NFormatText(NTranslate("{0} min, {1} sec"), minutes, seconds % 60);
}
