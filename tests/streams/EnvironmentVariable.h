#pragma once

#include <optional>
#include <stdlib.h>
#include <string>

/** Gives an environment variable another value, or none, until the end of a test. */
class EnvironmentVariable {
public:
    EnvironmentVariable(const char* name, const std::optional<std::string>& value) : name_(name) {
        if (const char* const now = getenv(name)) before_ = now;
        Set(value);
    }
    ~EnvironmentVariable() { Set(before_); }
    EnvironmentVariable(const EnvironmentVariable&) = delete;

private:
    void Set(const std::optional<std::string>& value) {
        value ? setenv(name_, value->c_str(), 1) : unsetenv(name_);
    }

    const char* const name_;
    std::optional<std::string> before_;
};
