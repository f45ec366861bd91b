# A floor is a folder of src/, with its tests in the folder of the same name in tests/.
# Sources are found by themselves: a new file needs no line here.

# add_floor(<folder> [<library>...]): the library of src/<folder>, and what it stands on.
function(add_floor folder)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.h *.cpp)
    add_library(${folder} STATIC ${sources})
    target_include_directories(${folder} PUBLIC ${PROJECT_SOURCE_DIR}/src)
    target_link_libraries(${folder} PUBLIC ${ARGN})
endfunction()

# add_floor_tests(<folder> [<library>...]): one program with all tests of tests/<folder>.
function(add_floor_tests folder)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
    add_executable(${folder}-tests ${sources})
    target_include_directories(${folder}-tests PRIVATE ${PROJECT_SOURCE_DIR})
    target_compile_options(${folder}-tests PRIVATE -include tests/Texts.h)  # so that all messages can be read
    target_link_libraries(${folder}-tests PRIVATE ${folder} ${ARGN} GTest::gmock_main)
    gtest_discover_tests(${folder}-tests DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT 900)
endfunction()
