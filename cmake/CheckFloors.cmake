# Fails when a floor includes a file from one above it: cmake -P cmake/CheckFloors.cmake
cmake_minimum_required(VERSION 3.25)
set(source ${CMAKE_CURRENT_LIST_DIR}/../src)

# Takes the folders in `root` from the ground up. Those that are joined by "|" share a floor. What the regular
# expression `free` finds may be included by all.
function(check_floors root files free)
    set(floorsAbove ${ARGN})
    while(floorsAbove)
        list(POP_FRONT floorsAbove floor)
        list(JOIN floorsAbove "|" anyAbove)
        string(REPLACE "|" ";" folders ${floor})
        list(TRANSFORM folders REPLACE "(.+)" "${source}/${root}\\1/${files}")
        file(GLOB_RECURSE paths RELATIVE ${source} ${folders})
        foreach(path IN LISTS paths)
            file(STRINGS ${source}/${path} includes REGEX "^#include \"${root}(${anyAbove})/")
            list(FILTER includes EXCLUDE REGEX ${free})
            foreach(include IN LISTS includes)
                message(SEND_ERROR "src/${path} includes a floor above its own: ${include}")
            endforeach()
        endforeach()
    endwhile()
endfunction()

file(STRINGS ${source}/CMakeLists.txt floors REGEX "^add_subdirectory")
list(TRANSFORM floors REPLACE "^add_subdirectory\\((.*)\\).*" "\\1")
check_floors("" "*.[hc]*" "^$" ${floors})

check_floors(gui/ "*.[hc]*" "^$" draw content core lists controls dialogs editors style graphs help definitions)
