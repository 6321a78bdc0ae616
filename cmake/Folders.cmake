# One target a folder. The links of a folder say which other folders it may use.

option(ORVANE_TESTS "Build the tests" ON)
option(ORVANE_BENCHMARKS "Build the benchmarks" OFF)
option(ORVANE_UNITS "Compile several sources at once: quicker from nothing, slower after a change" OFF)
set(ORVANE_SANITIZE "" CACHE STRING "Sanitizers to build with, as g++ names them")

find_package(PkgConfig REQUIRED)

find_program(CCACHE ccache)
if(CCACHE)
  # Worktrees of the project share one cache: paths count from the tree's own root.
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

add_compile_options(-Wall -Wextra -Wno-missing-field-initializers)
if(ORVANE_SANITIZE)
  set(CMAKE_CXX_FLAGS_DEBUG "-O1 -g1 -fno-omit-frame-pointer")
else()
  set(CMAKE_CXX_FLAGS_DEBUG "-O0 -g1")  # compiles in half the time
endif()
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG")
if(ORVANE_SANITIZE)
  add_compile_options(-fsanitize=${ORVANE_SANITIZE} -fno-sanitize-recover=undefined)
  add_link_options(-fsanitize=${ORVANE_SANITIZE})
  if(ORVANE_SANITIZE STREQUAL "thread")
    add_compile_options(-Wno-tsan)  # Asio's fences, which the sanitizer can't follow
  endif()
endif()

# Most of a source's time goes into headers, which all sources of a folder share. A unit holds about six of them, chosen by
# their names, so that a new file changes few other units. What opens a whole namespace
# or binds tables or scripts stays alone.
function(compile_in_units target)
  if(NOT ORVANE_UNITS)
    return()
  endif()
  list(LENGTH ARGN count)
  math(EXPR units "(${count} + 5) / 6")
  foreach(source IN LISTS ARGN)
    file(STRINGS ${source} alone REGEX "^using namespace|table_binding\\.h|^(static )?const auto binding" LIMIT_COUNT 1)
    if(alone)
      set_source_files_properties(${source} PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
    endif()
    get_filename_component(name ${source} NAME)
    string(SHA1 hash ${name})
    string(SUBSTRING ${hash} 0 6 hash)
    math(EXPR unit "0x${hash} % ${units}")
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP unit${unit})
  endforeach()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
  target_compile_options(${target} PRIVATE -Wno-subobject-linkage)  # g++ takes a unit's sources for headers
endfunction()

# orvane_folder(NAME USES other folders and libraries): a static library of the folder's own sources.
function(orvane_folder name)
  cmake_parse_arguments(ARG "" "" "USES" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
  add_library(${name} STATIC EXCLUDE_FROM_ALL ${sources})  # built by the programs that need it
  compile_in_units(${name} ${sources})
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
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests ${CMAKE_SOURCE_DIR}/tests/features ${CMAKE_SOURCE_DIR})
  target_link_libraries(${name} PRIVATE ${ARG_USES} GTest::gmock GTest::gtest GTest::gtest_main)
  gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 120 PROPERTIES TIMEOUT 600)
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
  target_link_libraries(${name} PRIVATE ${ARG_USES} benchmark::benchmark benchmark::benchmark_main)
  set_property(GLOBAL APPEND PROPERTY ORVANE_BENCHMARK_PROGRAMS ${name})
endfunction()
