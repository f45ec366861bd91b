#pragma once

#include <type_traits>
#include <utility>

#include "module/NModule.h"

/** One argument of a call. Whole numbers and pointers stand there themselves, a double behind a pointer. */
template <class T> T NReadArgument(const NHostCallArgument& argument) {
    if constexpr (std::is_integral_v<T>) {
        return static_cast<T>(argument.value);
    } else if constexpr (std::is_pointer_v<T>) {
        return reinterpret_cast<T>(argument.value);
    } else {
        return *reinterpret_cast<std::remove_reference_t<T>*>(argument.value);
    }
}

/** Calls a member function with as many of the arguments as it takes. */
template <class Object, class Result, class... Types>
std::int64_t NCallMember(Object& object, Result (Object::*function)(Types...),
                         const NHostCallParams& arguments) {
    return [&]<std::size_t... index>(std::index_sequence<index...>) {
        if constexpr (std::is_void_v<Result>) {
            (object.*function)(NReadArgument<Types>(arguments[index])...);
            return std::int64_t{0};
        } else {
            return std::int64_t{(object.*function)(NReadArgument<Types>(arguments[index])...)};
        }
    }
    (std::index_sequence_for<Types...>());
}
