#pragma once

/** The root of all classes that are held, owned or told about changes through a common pointer. */
class NObject {
public:
    virtual ~NObject() = default;

protected:
    NObject() = default;
    NObject(const NObject&) = default;
    NObject& operator=(const NObject&) = default;
};
