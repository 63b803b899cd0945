#pragma once

/// FOR_EACH(M, a, b, ...) is M(a) M(b) ..., for up to 364 arguments; FOR_EACH_OF(M, X, a, b, ...)
/// is M(X, a) M(X, b) ....
#define FOR_EACH(M, ...) __VA_OPT__(EXPAND(FOR_EACH_STEP(M, __VA_ARGS__)))
#define FOR_EACH_OF(M, X, ...) __VA_OPT__(EXPAND(FOR_EACH_OF_STEP(M, X, __VA_ARGS__)))

#define EXPAND(...) EXPAND4(EXPAND4(EXPAND4(__VA_ARGS__)))
#define EXPAND4(...) EXPAND3(EXPAND3(EXPAND3(__VA_ARGS__)))
#define EXPAND3(...) EXPAND2(EXPAND2(EXPAND2(__VA_ARGS__)))
#define EXPAND2(...) EXPAND1(EXPAND1(EXPAND1(__VA_ARGS__)))
#define EXPAND1(...) EXPAND0(EXPAND0(EXPAND0(__VA_ARGS__)))
#define EXPAND0(...) __VA_ARGS__
#define PARENTHESES ()

#define FOR_EACH_STEP(M, first, ...) M(first) __VA_OPT__(FOR_EACH_AGAIN PARENTHESES(M, __VA_ARGS__))
#define FOR_EACH_AGAIN() FOR_EACH_STEP
#define FOR_EACH_OF_STEP(M, X, first, ...) \
  M(X, first) __VA_OPT__(FOR_EACH_OF_AGAIN PARENTHESES(M, X, __VA_ARGS__))
#define FOR_EACH_OF_AGAIN() FOR_EACH_OF_STEP
