# One target a folder. The links of a folder say which other folders it may use.

option(ORVANE_TESTS "Build the tests" ON)
option(ORVANE_BENCHMARKS "Build the benchmarks" OFF)
set(ORVANE_SANITIZE "" CACHE STRING "Sanitizers to build with, as clang names them")

find_package(PkgConfig REQUIRED)

find_program(CCACHE ccache)
if(CCACHE)
  # Compiled headers need these two to be cached, and no time in them. What a source includes is taken from the compiler's own list, so
  # that nothing is read twice.
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_DEPEND=1 ${CCACHE})
  add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

add_compile_options(-pthread -Wall -Wextra -Wno-missing-field-initializers
  -Wno-deprecated-declarations)  # the standard library's stable_sort uses one
if(ORVANE_SANITIZE)
  set(CMAKE_CXX_FLAGS_DEBUG "-O1 -g1 -fno-omit-frame-pointer")
else()
  set(CMAKE_CXX_FLAGS_DEBUG "-O0 -g1")  # compiles in half the time
endif()
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG")
if(ORVANE_SANITIZE)
  add_compile_options(-fsanitize=${ORVANE_SANITIZE} -fno-sanitize-recover=undefined
    -fsanitize-ignorelist=${CMAKE_SOURCE_DIR}/tools/unchecked.txt)
  add_link_options(-fsanitize=${ORVANE_SANITIZE})
endif()

# orvane_headers(NAME USES folders and libraries HEADERS ...): headers that are compiled once for many sources, with those of the
# standard library. ORVANE_HEADERS names the set that the folders below a CMakeLists.txt share. A change in a set compiles them all, so
# only settled headers belong there.
function(orvane_headers name)
  cmake_parse_arguments(ARG "" "" "USES;HEADERS" ${ARGN})
  file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/generated/${name}.cpp CONTENT "")
  add_library(${name} STATIC EXCLUDE_FROM_ALL ${CMAKE_BINARY_DIR}/generated/${name}.cpp)
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${name} PUBLIC ${ARG_USES})
  target_precompile_headers(${name} PRIVATE <algorithm> <array> <chrono> <cmath> <cstdint> <filesystem> <functional> <map> <memory> <mutex>
    <optional> <random> <set> <string> <string_view> <unordered_map> <utility> <variant> <vector> <fmt/format.h> <nlohmann/json.hpp>
    ${ARG_HEADERS})
endfunction()

# orvane_folder(NAME USES other folders and libraries): a static library of the folder's own sources.
function(orvane_folder name)
  cmake_parse_arguments(ARG "" "" "USES" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
  add_library(${name} STATIC EXCLUDE_FROM_ALL ${sources})  # built by the programs that need it
  target_precompile_headers(${name} REUSE_FROM ${ORVANE_HEADERS})
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR}/src/features)
  target_link_libraries(${name} PUBLIC ${ARG_USES})
endfunction()

# orvane_tests(NAME USES folders [THREADED]): one test program from this folder's sources.
# THREADED ones also run under the thread sanitizer.
function(orvane_tests name)
  cmake_parse_arguments(ARG "THREADED" "" "USES" ${ARGN})
  if(NOT ORVANE_TESTS OR (ORVANE_SANITIZE STREQUAL "thread" AND NOT ARG_THREADED))
    return()
  endif()
  file(GLOB sources CONFIGURE_DEPENDS *.cpp)
  list(FILTER sources EXCLUDE REGEX "_bench\\.cpp$")
  add_executable(${name} ${sources})
  target_precompile_headers(${name} REUSE_FROM ${ORVANE_HEADERS})
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests ${CMAKE_SOURCE_DIR}/tests/features ${CMAKE_SOURCE_DIR})
  target_link_libraries(${name} PRIVATE ${ARG_USES} GTest::gmock GTest::gtest GTest::gtest_main)
  gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 600 PROPERTIES TIMEOUT 1800)
endfunction()

# orvane_benchmarks(NAME USES folders): one benchmark program from this folder's *_bench.cpp.
function(orvane_benchmarks name)
  cmake_parse_arguments(ARG "" "" "USES" ${ARGN})
  if(NOT ORVANE_BENCHMARKS)
    return()
  endif()
  file(GLOB sources CONFIGURE_DEPENDS *_bench.cpp)
  if(NOT sources)
    return()
  endif()
  add_executable(${name} ${sources})
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests ${CMAKE_SOURCE_DIR}/tests/features ${CMAKE_SOURCE_DIR})
  target_link_libraries(${name} PRIVATE ${ARG_USES} benchmark::benchmark benchmark::benchmark_main GTest::gtest)
  set_property(GLOBAL APPEND PROPERTY ORVANE_BENCHMARK_PROGRAMS ${name})
endfunction()
