/*
 * Repeats a macro over a list by rescanning: each scan handles one item and leaves the call for
 * the next.
 */
#pragma once
// FOR_EACH(each, context, a, b, c) gives each(context, a) each(context, b) each(context, c), for up to 342 items.

#define FOR_EACH_PARENS ()
// Each level scans four times through the one below and once itself: 1, 5, 21, 85, 341. The first
// step makes it 342.
#define FOR_EACH_EXPAND(...) FOR_EACH_EXPAND4(FOR_EACH_EXPAND4(FOR_EACH_EXPAND4(FOR_EACH_EXPAND4(__VA_ARGS__))))
#define FOR_EACH_EXPAND4(...) FOR_EACH_EXPAND3(FOR_EACH_EXPAND3(FOR_EACH_EXPAND3(FOR_EACH_EXPAND3(__VA_ARGS__))))
#define FOR_EACH_EXPAND3(...) FOR_EACH_EXPAND2(FOR_EACH_EXPAND2(FOR_EACH_EXPAND2(FOR_EACH_EXPAND2(__VA_ARGS__))))
#define FOR_EACH_EXPAND2(...) FOR_EACH_EXPAND1(FOR_EACH_EXPAND1(FOR_EACH_EXPAND1(FOR_EACH_EXPAND1(__VA_ARGS__))))
#define FOR_EACH_EXPAND1(...) __VA_ARGS__
#define FOR_EACH(each, context, ...) __VA_OPT__(FOR_EACH_EXPAND(FOR_EACH_STEP(each, context, __VA_ARGS__)))
// FOR_EACH_AGAIN meets its parentheses only in the next scan, as a macro can't expand inside
// itself.
#define FOR_EACH_STEP(each, context, item, ...) \
    each(context, item) __VA_OPT__(FOR_EACH_AGAIN FOR_EACH_PARENS(each, context, __VA_ARGS__))
#define FOR_EACH_AGAIN() FOR_EACH_STEP
