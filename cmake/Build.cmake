# How everything here is compiled: a folder is a library, warnings are errors, the standard headers are precompiled.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
option(SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)

find_program(CCACHE ccache)
if(CCACHE)
  # Work trees share the cache: paths count from the top, and the precompiled header is known by a sum (below).
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
      CCACHE_PCH_EXTSUM=1
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()

add_compile_options(-Wall -Wextra -Werror -Wno-missing-field-initializers -fpch-preprocess -ffile-prefix-map=${CMAKE_SOURCE_DIR}/=)
if(SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
endif()
find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

add_library(third_party INTERFACE)

# Precompiles these headers for targets that link the same libraries: a precompiled header only serves files that are
# compiled with the same definitions.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/empty.cpp CONTENT "")
function(add_precompiled_headers name)
  cmake_parse_arguments(ARG "" "" "LIBRARIES" ${ARGN})
  add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/empty.cpp)
  target_link_libraries(${name} PRIVATE third_party ${ARG_LIBRARIES})
  target_precompile_headers(${name} PRIVATE ${ARG_UNPARSED_ARGUMENTS})
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx.gch.sum
    CONTENT "${CMAKE_CXX_COMPILER_VERSION} ${CMAKE_BUILD_TYPE} ${SANITIZE} ${ARG_UNPARSED_ARGUMENTS}")
endfunction()

set(standard_header_list
  <algorithm> <array> <atomic> <chrono> <cmath> <concepts> <coroutine> <cstdint> <cstring> <deque> <functional> <map>
  <memory> <mutex> <optional> <set> <span> <stdexcept> <string> <string_view> <type_traits> <typeindex>
  <unordered_map> <utility> <variant> <vector>)
add_precompiled_headers(standard_headers ${standard_header_list})

function(compile_as_ours target headers)
  target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR})
  target_link_libraries(${target} PRIVATE third_party)
  target_precompile_headers(${target} REUSE_FROM ${headers})
endfunction()

# Makes an object library of each folder below `name` that holds sources, so that whatever registers itself is linked.
# They are reached together as `name`.
function(add_layer name)
  add_library(${name} INTERFACE)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/${name}/*.cpp)
  set(folders "")
  foreach(source ${sources})
    get_filename_component(folder ${source} DIRECTORY)
    list(APPEND folders ${folder})
    string(REPLACE "/" "_" library ${folder})
    list(APPEND sources_of_${library} ${source})
  endforeach()
  list(REMOVE_DUPLICATES folders)
  foreach(folder ${folders})
    string(REPLACE "/" "_" library ${folder})
    if(library STREQUAL name)
      set(library ${name}_top)
      set(sources_of_${library} ${sources_of_${name}})
    endif()
    add_library(${library} OBJECT ${sources_of_${library}})
    compile_as_ours(${library} standard_headers)
    target_sources(${name} INTERFACE $<TARGET_OBJECTS:${library}>)
  endforeach()
endfunction()

# The search for leaks stumbles over the thread-local memory of libraries that are loaded later, such as drivers.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/sanitizer.cpp
  CONTENT "extern \"C\" const char* __asan_default_options() { return \"intercept_tls_get_addr=0\"; }\n")

function(add_program name)
  cmake_parse_arguments(ARG "" "HEADERS" "USES" ${ARGN})
  add_executable(${name} ${ARG_UNPARSED_ARGUMENTS})
  if(NOT ARG_HEADERS)
    set(ARG_HEADERS standard_headers)
  endif()
  compile_as_ours(${name} ${ARG_HEADERS})
  target_link_libraries(${name} PRIVATE ${ARG_USES})
  if(SANITIZE)
    target_sources(${name} PRIVATE ${CMAKE_BINARY_DIR}/sanitizer.cpp)
  endif()
endfunction()

# tests/<area>/**.cpp become one program; CTest runs every test in a process of its own.
function(add_tests area)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${area}/*.cpp)
  if(NOT sources)
    return()
  endif()
  find_package(GTest REQUIRED)
  include(GoogleTest)
  if(NOT TARGET test_headers)
    add_precompiled_headers(test_headers ${standard_header_list} <gmock/gmock.h> <gtest/gtest.h> LIBRARIES GTest::gmock)
  endif()
  add_program(${area}_tests tests/Main.cpp ${sources} HEADERS test_headers ${ARGN})
  target_link_libraries(${area}_tests PRIVATE GTest::gmock GTest::gtest)
  gtest_discover_tests(${area}_tests DISCOVERY_MODE PRE_TEST WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    PROPERTIES TIMEOUT 300 ENVIRONMENT SDL_VIDEODRIVER=offscreen ENVIRONMENT_MODIFICATION ALSOFT_DRIVERS=set:null)
endfunction()

# Each benchmarks/*.cpp is a program of its own, built on demand by the target `benchmarks`.
function(add_benchmarks)
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/benchmarks/*.cpp)
  if(NOT sources)
    return()
  endif()
  find_package(benchmark REQUIRED)
  add_custom_target(benchmarks)
  foreach(source ${sources})
    get_filename_component(name ${source} NAME_WE)
    add_program(${name} ${source} ${ARGN})
    set_target_properties(${name} PROPERTIES EXCLUDE_FROM_ALL ON)
    target_link_libraries(${name} PRIVATE benchmark::benchmark_main)
    add_dependencies(benchmarks ${name})
  endforeach()
endfunction()

# tests/fuzz/X.cpp becomes the program FuzzX, built on demand by tests/fuzz/run.
function(add_fuzzers)
  if(NOT CMAKE_CXX_COMPILER_ID STREQUAL Clang)
    return()
  endif()
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/fuzz/*.cpp)
  foreach(source ${sources})
    get_filename_component(name ${source} NAME_WE)
    add_program(Fuzz${name} ${source} ${ARGN})
    set_target_properties(Fuzz${name} PROPERTIES EXCLUDE_FROM_ALL ON)
    target_link_options(Fuzz${name} PRIVATE -fsanitize=fuzzer)
  endforeach()
endfunction()
