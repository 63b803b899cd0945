# How every file of ours is compiled.

option(SANITIZE "Stop at the first memory error or undefined behaviour" OFF)

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
if(SANITIZE)
  set(CMAKE_CXX_FLAGS_DEBUG "-O0 -g1") # line numbers only: enough for the sanitizers, and quick
else()
  set(CMAKE_CXX_FLAGS_DEBUG "-O0 -g")
endif()
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG")
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
  # Functions are not split into hot and cold parts: after an empty cold part, lld 14 leaves the
  # next one out of its unwind index, and an exception that passes there aborts the program.
  string(APPEND CMAKE_CXX_FLAGS_RELEASE " -fno-reorder-blocks-and-partition")
endif()

set(gnu $<CXX_COMPILER_ID:GNU>)
set(clang $<CXX_COMPILER_ID:Clang,AppleClang>) # phones are built with it
add_compile_options(
  -pthread
  $<${gnu}:-ftrack-macro-expansion=0> # a typo in FIELDS prints 8 lines instead of 2,000
  -Werror -Wall -Wextra -Wpedantic
  $<${gnu}:-Wshadow=local> # an enumeration's member may be called like a class
  -Wconversion -Wold-style-cast -Wcast-qual -Wformat=2
  -Wnon-virtual-dtor -Woverloaded-virtual -Wsuggest-override -Wextra-semi
  -Wno-missing-field-initializers # records are written as UserEntry{.key = ..}
  $<${clang}:-Wno-sign-conversion> # as g++, which leaves it out of -Wconversion
  $<${clang}:-Wno-potentially-evaluated-expression> # typeid(*object) asks for the object's own class
  -Wno-invalid-offsetof # the table of fields holds the offsets of records that are no plain C
  # When it optimises, g++ 12 suspects its own strings and optionals; the sanitizers find true cases.
  -Wno-array-bounds
  $<${gnu}:-Wno-maybe-uninitialized> $<${gnu}:-Wno-restrict> $<${gnu}:-Wno-stringop-overflow>
)
add_link_options(-pthread -fuse-ld=lld) # quick, and resolves between libraries in any order

if(SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=all -fno-omit-frame-pointer)
  add_compile_definitions(_GLIBCXX_ASSERTIONS)
  add_link_options(-fsanitize=address,undefined)
endif()

# Without this sloppiness ccache stores nothing that uses precompiled headers; the other two let
# all work trees of a machine share what one of them has compiled. What a debugger reads is not
# shared: it would show the sources of the tree that compiled them.
find_program(CCACHE ccache)
if(CCACHE)
  if(SANITIZE)
    set(any_tree CCACHE_NOHASHDIR=1)
  endif()
  set(CMAKE_CXX_COMPILER_LAUNCHER
    env CCACHE_SLOPPINESS=pch_defines,time_macros
    CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} ${any_tree}
    ${PROJECT_SOURCE_DIR}/cmake/cached_compile ${CCACHE})
endif()
