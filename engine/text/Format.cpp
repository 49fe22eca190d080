#include "engine/text/Format.h"

#include <cstdio>

namespace {

std::string Text(const FormatArgument& argument) {
    char buffer[40];
    switch (argument.kind) {
        case FormatArgument::Kind::None: return "";
        case FormatArgument::Kind::Int: return std::to_string(argument.integer);
        case FormatArgument::Kind::UInt: return std::to_string(static_cast<uint64_t>(argument.integer));
        case FormatArgument::Kind::Bool: return argument.integer ? "True" : "False";
        case FormatArgument::Kind::Text: return std::string(argument.text);
        case FormatArgument::Kind::Float: std::snprintf(buffer, sizeof buffer, "%.7G", argument.number); return buffer;
        case FormatArgument::Kind::Double:
            std::snprintf(buffer, sizeof buffer, "%.15G", argument.number);
            return buffer;
    }
    return "";
}

}  // namespace

std::string FormatList(std::string_view format, std::initializer_list<FormatArgument> arguments) {
    std::string out;
    for (size_t i = 0; i < format.size(); ++i) {
        if (format[i] != '{') {
            out += format[i];
            continue;
        }
        size_t end = format.find('}', i);
        if (end == std::string_view::npos) return std::string(format);
        size_t index = std::strtoul(std::string(format.substr(i + 1, end - i - 1)).c_str(), nullptr, 10);
        if (index >= arguments.size()) return std::string(format);
        out += Text(arguments.begin()[index]);
        i = end;
    }
    return out;
}
