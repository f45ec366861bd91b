# Fails when a floor includes a file from one above it: cmake -P cmake/CheckFloors.cmake
cmake_minimum_required(VERSION 3.25)
set(source ${CMAKE_CURRENT_LIST_DIR}/../src)

# Takes the folders in `root` from the ground up.
function(check_floors root)
    set(floorsAbove ${ARGN})
    while(floorsAbove)
        list(POP_FRONT floorsAbove floor)
        list(JOIN floorsAbove "|" anyAbove)
        file(GLOB_RECURSE paths RELATIVE ${source} ${source}/${root}${floor}/*.[hc]*)
        foreach(path IN LISTS paths)
            file(STRINGS ${source}/${path} includes REGEX "^#include \"${root}(${anyAbove})/")
            foreach(include IN LISTS includes)
                message(SEND_ERROR "src/${path} includes a floor above its own: ${include}")
            endforeach()
        endforeach()
    endwhile()
endfunction()

file(STRINGS ${source}/CMakeLists.txt floors REGEX "^add_subdirectory")
list(TRANSFORM floors REPLACE "^add_subdirectory\\((.*)\\).*" "\\1")
check_floors("" ${floors})
check_floors(gui/ draw content core lists controls dialogs editors style graphs help definitions)
