# The standard headers that nearly every file uses, precompiled once for the rooms (`precompiled`)
# and once more, with GoogleTest, for the tests (`test_main`).

set(standard_headers
  <algorithm> <array> <chrono> <cmath> <cstdint> <functional> <map> <memory> <optional> <set>
  <stdexcept> <string> <string_view> <unordered_map> <utility> <variant> <vector>)

file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/precompiled.cpp CONTENT "")
add_library(precompiled OBJECT ${PROJECT_BINARY_DIR}/precompiled.cpp)
target_precompile_headers(precompiled PRIVATE ${standard_headers})

# What the tests of all rooms share: tests/*.cpp.
file(GLOB sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tests/*.cpp)
add_library(test_main STATIC ${sources})
target_include_directories(test_main PUBLIC ${PROJECT_SOURCE_DIR} ${PROJECT_SOURCE_DIR}/src)
target_precompile_headers(test_main PRIVATE ${standard_headers} <gmock/gmock.h> <gtest/gtest.h>)
target_link_libraries(test_main PUBLIC GTest::gmock)
