# Fails when a floor includes a file from one above it: cmake -P cmake/CheckFloors.cmake
# The order is that of src/CMakeLists.txt.
cmake_minimum_required(VERSION 3.25)
set(source ${CMAKE_CURRENT_LIST_DIR}/../src)

file(STRINGS ${source}/CMakeLists.txt floorsAbove REGEX "^add_subdirectory")
list(TRANSFORM floorsAbove REPLACE "^add_subdirectory\\((.*)\\).*" "\\1")

while(floorsAbove)
    list(POP_FRONT floorsAbove floor)
    list(JOIN floorsAbove "|" anyAbove)
    file(GLOB_RECURSE files RELATIVE ${source} ${source}/${floor}/*.h ${source}/${floor}/*.cpp)
    foreach(file IN LISTS files)
        file(STRINGS ${source}/${file} includes REGEX "^#include \"(${anyAbove})/")
        foreach(include IN LISTS includes)
            message(SEND_ERROR "src/${file} includes a floor above its own: ${include}")
        endforeach()
    endforeach()
endwhile()
