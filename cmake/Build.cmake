# Compiler settings and the functions that define targets. Each folder is a library, and the most frequent headers are
# precompiled.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
option(TOGETHER "Compile the files of a folder as one, and link a program as one" ON)
option(SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)

# The compiler only runs briefly, but allocates some hundred megabytes. Allocating them in large steps, with huge pages,
# makes it a third faster.
set(compiler_memory GLIBC_TUNABLES=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=67108864)
find_program(CCACHE ccache)
if(CCACHE)
  # All work trees share the cache. So paths are relative to the top folder, and precompiled headers are identified by a
  # checksum (see below).
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
      CCACHE_PCH_EXTSUM=1 CCACHE_DEPEND=1 CCACHE_CPP2=1
      CCACHE_SLOPPINESS=pch_defines,time_macros ${compiler_memory} ${CCACHE})
else()
  set(CMAKE_CXX_COMPILER_LAUNCHER env ${compiler_memory})
endif()

# Only ./check treats warnings as errors, because a newer compiler has new ones, which players can't mend. Deprecations
# are no faults: libraries have them from release to release, and Debian 12's standard library inside its own headers.
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -Wno-deprecated-declarations
  -ffile-prefix-map=${CMAKE_SOURCE_DIR}/=
  "SHELL:-Xclang -fno-pch-timestamp"
  -fdebug-default-version=4)  # the newest version that the log's stack traces support; -gdwarf-4 would imply -g
# The compiler's usual folders of headers, except /usr/local/include, which may have other versions of the libraries.
set(system_headers -nostdinc)
foreach(folder ${CMAKE_CXX_IMPLICIT_INCLUDE_DIRECTORIES})
  if(NOT folder MATCHES "^/usr/local/")
    list(APPEND system_headers -isystem ${folder})
  endif()
endforeach()
add_compile_options("SHELL:$<JOIN:${system_headers}, >")
if(TOGETHER)
  add_compile_options(-fno-pie)
  add_link_options(-no-pie)  # without relocations, a test's process starts in a third less time
else()
  add_compile_options(-fPIC)
  add_link_options(LINKER:-z,now)  # reports undefined functions when the program starts, not at their first call
  set(CMAKE_LINK_DEPENDS_NO_SHARED ON)
  set(CMAKE_LIBRARY_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/parts)
  # Linking with g++ is a tenth of a second faster than with clang.
  string(REPLACE <CMAKE_CXX_COMPILER> g++ CMAKE_CXX_CREATE_SHARED_LIBRARY "${CMAKE_CXX_CREATE_SHARED_LIBRARY}")
endif()
if(SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
endif()
find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

# Omits the absolute path of the header, because the cache would treat work trees as different.
set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -Xclang -include-pch -Xclang <PCH_FILE>)

add_library(third_party INTERFACE)

# With TOGETHER, combines the sources of a target in batches of 16. CMake's own unity builds contain absolute paths, so
# work trees could not share their cache entries.
function(in_batches result target)
  set(units "")
  set(count 0)
  foreach(source ${ARGN})
    if(NOT TOGETHER)
      list(APPEND units ${source})
      continue()
    endif()
    math(EXPR batch "${count} / 16")
    math(EXPR count "${count} + 1")
    string(APPEND text_${batch} "#include \"${source}\"\n")
  endforeach()
  if(count GREATER 0)
    foreach(i RANGE ${batch})
      file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/batches/${target}_${i}.cpp CONTENT "${text_${i}}")
      list(APPEND units ${CMAKE_BINARY_DIR}/batches/${target}_${i}.cpp)
    endforeach()
  endif()
  set(${result} ${units} PARENT_SCOPE)
endfunction()

# libbacktrace, for stack traces in the log. It is part of g++, and clang can use it.
execute_process(COMMAND g++ -print-file-name=include OUTPUT_VARIABLE gcc_headers OUTPUT_STRIP_TRAILING_WHITESPACE)
file(COPY ${gcc_headers}/backtrace.h DESTINATION ${CMAKE_BINARY_DIR}/backtrace)
target_include_directories(third_party SYSTEM INTERFACE ${CMAKE_BINARY_DIR}/backtrace)

# Precompiles these headers for targets that link the same libraries, because a precompiled header only works for files
# that are compiled with the same definitions.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/empty.cpp CONTENT "")
set(common_headers <engine/base/Standard.h> <engine/base/Log.h> <engine/scene/SceneObject.h> <engine/wire/Record.h>)
function(add_precompiled_headers name)
  cmake_parse_arguments(ARG "" "" "LIBRARIES" ${ARGN})
  set(headers ${common_headers} ${ARG_UNPARSED_ARGUMENTS})
  add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/empty.cpp)
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR})
  target_link_libraries(${name} PRIVATE third_party ${ARG_LIBRARIES})
  target_precompile_headers(${name} PRIVATE ${headers})

  # ccache identifies them by a checksum of all headers that they include, the system's too: objects that were compiled
  # with the old ones must not be found after an update.
  list(TRANSFORM headers REPLACE "<(.*)>" "-include;\\1")
  execute_process(COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 ${system_headers} -I. -M -x c++ /dev/null ${headers}
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_VARIABLE included COMMAND_ERROR_IS_FATAL ANY)
  string(REGEX REPLACE "^null.o: /dev/null|[\\\n]" "" included "${included}")
  separate_arguments(included)
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${included})
  execute_process(COMMAND cat ${included} COMMAND sha1sum
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} OUTPUT_VARIABLE sum COMMAND_ERROR_IS_FATAL ANY)
  set(precompiled ${CMAKE_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx)
  file(CONFIGURE OUTPUT ${precompiled}.pch.sum
    CONTENT "${name} ${CMAKE_CXX_COMPILER_VERSION} ${CMAKE_BUILD_TYPE} ${SANITIZE} ${sum}")
  # Packages keep the dates of their files, so only the checksum tells ninja that they have changed.
  set_source_files_properties(${precompiled}.cxx PROPERTIES OBJECT_DEPENDS ${precompiled}.pch.sum)
endfunction()

add_precompiled_headers(standard_headers)
# The engine is optimised in every build, because it does most of the work in tests and rarely changes.
add_precompiled_headers(engine_headers)
set(engine_options $<$<CONFIG:Debug>:-O1>)
target_compile_options(engine_headers PRIVATE ${engine_options})

function(compile_as_ours target headers)
  target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR})
  target_link_libraries(${target} PRIVATE third_party)
  target_precompile_headers(${target} REUSE_FROM ${headers})
endfunction()

# Creates an object library for each folder below `name` that has sources. Object libraries are linked completely, so
# classes that register themselves are not dropped. The interface library `name` links all of them. Without TOGETHER
# they form some twenty shared libraries, such as game/battle/. After a change only one of them is linked again, not
# every program.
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
    in_batches(units ${library} ${sources_of_${library}})
    add_library(${library} OBJECT ${units})
    if(name STREQUAL engine)
      compile_as_ours(${library} engine_headers)
      target_compile_options(${library} PRIVATE ${engine_options})
    else()
      compile_as_ours(${library} standard_headers)
    endif()
    if(TOGETHER)
      target_sources(${name} INTERFACE $<TARGET_OBJECTS:${library}>)
      continue()
    endif()
    string(REGEX MATCH "^(game_)?[a-z]+" part ${library})
    if(NOT TARGET part_${part})
      add_library(part_${part} SHARED)
      set_target_properties(part_${part} PROPERTIES LINKER_LANGUAGE CXX)
      target_link_libraries(${name} INTERFACE part_${part})
    endif()
    target_sources(part_${part} PRIVATE $<TARGET_OBJECTS:${library}>)
  endforeach()
endfunction()

# The leak check fails on thread-local memory of libraries that are loaded at run time, such as drivers. Tests run an
# eighth faster if 32 MB of freed memory are kept from being reused, not 256. Mesa's drivers leak some kilobytes
# themselves.
set(sanitizer_options intercept_tls_get_addr=0:quarantine_size_mb=32)
set(known_leaks "leak:libgallium\\nleak:libEGL_mesa")
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/sanitizer.cpp
  CONTENT "extern \"C\" const char* __asan_default_options() { return \"${sanitizer_options}\"; }
extern \"C\" const char* __lsan_default_suppressions() { return \"${known_leaks}\"; }\n")

function(add_program name)
  cmake_parse_arguments(ARG "" "" "USES" ${ARGN})
  add_executable(${name} ${ARG_UNPARSED_ARGUMENTS})
  compile_as_ours(${name} standard_headers)
  target_link_libraries(${name} PRIVATE ${ARG_USES})
  if(SANITIZE)
    target_sources(${name} PRIVATE ${CMAKE_BINARY_DIR}/sanitizer.cpp)
  endif()
endfunction()

# Builds tests/<area>/**.cpp as one program. CTest runs every test in a process of its own. test_<area>_<folder> only
# has the tests of one folder. Tests that match the filter LONG are started first.
function(add_tests area)
  cmake_parse_arguments(ARG "" "LONG" "USES" ${ARGN})
  find_package(GTest REQUIRED)
  include(GoogleTest)
  if(NOT TARGET test_headers)
    add_precompiled_headers(test_headers <gmock/gmock.h> <gtest/gtest.h> <tests/PrintEnum.h> LIBRARIES GTest::gmock)
    add_test_objects(test_main tests/Main.cpp)
  endif()
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/tests/${area}/*.cpp)
  set(shared test_main)
  if(tests/${area}/Setup.cpp IN_LIST sources)
    list(REMOVE_ITEM sources tests/${area}/Setup.cpp)
    add_test_objects(test_${area}_setup tests/${area}/Setup.cpp)
    list(APPEND shared test_${area}_setup)
  endif()
  set(groups "")
  foreach(source ${sources})
    string(REGEX REPLACE "^tests/${area}/([^/.]+).*" "test_${area}_\\1" group ${source})
    list(APPEND groups ${group})
    list(APPEND sources_of_${group} ${source})
  endforeach()
  list(REMOVE_DUPLICATES groups)

  add_program(${area}_tests ${CMAKE_BINARY_DIR}/empty.cpp USES ${ARG_USES})
  if(NOT TARGET tests)
    add_custom_target(tests)
  endif()
  add_dependencies(tests ${area}_tests)
  target_link_libraries(${area}_tests PRIVATE ${shared})
  foreach(group ${groups})
    add_test_objects(${group}_objects ${sources_of_${group}})
    target_link_libraries(${area}_tests PRIVATE ${group}_objects)
    add_program(${group} ${CMAKE_BINARY_DIR}/empty.cpp USES ${ARG_USES})
    target_link_libraries(${group} PRIVATE ${shared} ${group}_objects)
    set_target_properties(${group} PROPERTIES EXCLUDE_FROM_ALL ON)
  endforeach()
  # The timeout is only for tests that hang. On a busy computer, other tests can take minutes.
  set(discovery DISCOVERY_MODE PRE_TEST WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    PROPERTIES TIMEOUT 900 ENVIRONMENT SDL_VIDEODRIVER=offscreen ENVIRONMENT_MODIFICATION ALSOFT_DRIVERS=set:null)
  if(ARG_LONG)
    gtest_discover_tests(${area}_tests TEST_FILTER ${ARG_LONG} ${discovery} COST 1000)
    set(others TEST_FILTER -${ARG_LONG})
  endif()
  gtest_discover_tests(${area}_tests ${others} ${discovery})
endfunction()

# Creates an object library of test sources. A batch only has files of the same folder.
function(add_test_objects name)
  set(folders "")
  foreach(source ${ARGN})
    get_filename_component(folder ${source} DIRECTORY)
    string(REPLACE "/" "_" folder ${folder})
    list(APPEND folders ${folder})
    list(APPEND in_${folder} ${source})
  endforeach()
  list(REMOVE_DUPLICATES folders)
  set(units "")
  foreach(folder ${folders})
    in_batches(batches ${name}_${folder} ${in_${folder}})
    list(APPEND units ${batches})
  endforeach()
  add_library(${name} OBJECT ${units})
  compile_as_ours(${name} test_headers)
  target_link_libraries(${name} PUBLIC GTest::gmock GTest::gtest)
endfunction()

# Each benchmarks/*.cpp is a program of its own. They are only built by the target `benchmarks`, or by name.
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

# tests/fuzz/X.cpp becomes the program FuzzX, which only tests/fuzz/run builds.
function(add_fuzzers)
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/fuzz/*.cpp)
  foreach(source ${sources})
    get_filename_component(name ${source} NAME_WE)
    add_program(Fuzz${name} ${source} ${ARGN})
    set_target_properties(Fuzz${name} PROPERTIES EXCLUDE_FROM_ALL ON)
    target_link_options(Fuzz${name} PRIVATE -fsanitize=fuzzer)
  endforeach()
endfunction()
