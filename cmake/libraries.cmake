# The target `libraries`: all that src/runtime and the local server depend on.

find_package(PkgConfig REQUIRED)
pkg_check_modules(packages REQUIRED IMPORTED_TARGET
  sdl2 SDL2_image openal sndfile
  librsvg-2.0 pangocairo pangoft2 fontconfig glib-2.0 libpcre2-8
  libcurl pugixml zlib libsodium sqlite3)
find_package(Boost 1.81 CONFIG REQUIRED COMPONENTS json)
find_package(GTest REQUIRED)

# g++ searches /usr/local first, where headers may be of another version than the libraries found
# here. These links come before it. A disk without symbolic links is no error: the build does without.
get_target_property(test_headers GTest::gtest INTERFACE_INCLUDE_DIRECTORIES)
foreach(headers ${Boost_INCLUDE_DIRS}/boost ${test_headers}/gtest ${test_headers}/gmock)
  cmake_path(GET headers FILENAME name)
  file(CREATE_LINK ${headers} ${PROJECT_BINARY_DIR}/${name} RESULT ignored SYMBOLIC)
endforeach()
include_directories(SYSTEM ${PROJECT_BINARY_DIR})

add_library(libraries INTERFACE)
target_link_libraries(libraries INTERFACE PkgConfig::packages Boost::json)
# The C casts in their macros pass as those of system headers only while expansions are tracked.
target_compile_options(libraries INTERFACE $<${gnu}:-ftrack-macro-expansion=2>)
# Asio is compiled once, in src/runtime/world/asio_impl.cpp.
target_compile_definitions(libraries INTERFACE BOOST_ASIO_SEPARATE_COMPILATION)
