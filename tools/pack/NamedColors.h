/*
 * Gives each plain colour word its hex digits; the model packer's ColorOf refuses upper-case
 * letters in them, so a new colour must be written like "#e9eef2", in lower case with its sign.
 */
#pragma once
// What the colours of icons and models are called.

#include <map>
#include <string>

inline const std::map<std::string, std::string> namedColors = {
    {"white", "#e9eef2"}, {"gray", "#8d9aa8"},   {"steel", "#9db4cc"}, {"dark", "#34465e"},   {"black", "#1c2430"},
    {"red", "#e0503c"},   {"orange", "#f08a2c"}, {"gold", "#f5bd3a"},  {"yellow", "#f5dc4a"}, {"green", "#5cbf4a"},
    {"olive", "#7d9148"}, {"teal", "#35b8ac"},   {"blue", "#3f8fe0"},  {"purple", "#9a5fd8"}, {"pink", "#ec6fa8"},
    {"brown", "#a9703c"}, {"sand", "#e3c88f"},   {"iron", "#66727f"},  {"navy", "#2462a8"},   {"maroon", "#a83430"},
    {"skin", "#f0be92"},  {"lime", "#b5d43a"},
};
