#pragma once

#include "core/NString.h"

/** A day and a time of day, without a time zone. */
struct NDateTime {
    static NDateTime LocalTime();
    static NDateTime SystemTime();

    /** Reads "2013-06-17 08:30:05.250000". Either half may end early; the rest is as in a new object. */
    static NDateTime Parse(NString text);
    void ParseDate(const NString& text);
    void ParseTime(const NString& text);

    /** "2013-06-17 08:30:05" */
    NString ToString() const;
    NString DateToString() const;
    NString TimeToString(bool withFraction = false) const;

    /** Days since 1 January of the year 1. */
    int DateToDayNumber() const;
    /** Sets the date from the days since 1 January of the year 1. */
    void DayNumberToDate(int dayNumber);
    /** Seconds since 1 January of the year 1. */
    std::int64_t ToSeconds() const;

    friend bool operator==(const NDateTime&, const NDateTime&) = default;

    std::uint8_t hour = 0;
    std::uint8_t minute = 0;
    std::uint8_t second = 0;
    std::int32_t microseconds = 0;
    std::int16_t year = 1980;
    std::uint8_t month = 1;
    std::uint8_t day = 1;
};

/** How long something takes: "1 hours, 2 min". */
NString NFormatTimeSpan(std::int64_t seconds);
