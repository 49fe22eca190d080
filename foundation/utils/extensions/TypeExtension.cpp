/*
 * Parses numbers with a logged fallback to 0, and shortens type names to what a reader needs.
 */
#include "foundation/utils/extensions/TypeExtension.h"

#include <cxxabi.h>

#include <memory>

#include "engine/core/Log.h"
#include "engine/text/Parse.h"

namespace {

template <class T>
T Number(std::string_view value, const char* problem) {
    const std::optional<T> number = ParseNumber<T>(value);
    if (!number) Log::Write(LogKind::Error, problem);
    // A result of 0 can thus be a real zero or a failure; only the log tells them apart.
    return number.value_or(0);
}

}  // namespace

int32_t TypeExtension::ToInt(std::string_view value) { return Number<int32_t>(value, "int parse error"); }
int64_t TypeExtension::ToLong(std::string_view value) { return Number<int64_t>(value, "long parse error"); }
float TypeExtension::ToFloat(std::string_view value) { return Number<float>(value, "float parse error"); }

std::string TypeExtension::GetGenericName(const std::type_info& type) {
    int status = 0;
    // The demangled text is allocated with malloc, hence std::free. It is null on failure, and the
    // raw name is used.
    const std::unique_ptr<char, void (*)(void*)> whole(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                       std::free);
    std::string name;
    size_t begin = 0;  // of the name that is being written
    for (const char* at = whole ? whole.get() : type.name(); *at; ++at) {
        if (*at == ' ') continue;
        name += *at;
        if (*at == '<' || *at == ',' || *at == '>') begin = name.size();
        // Drops the qualifier just written, back to the last bracket or comma: "a::Map<b::Key,
        // int>" becomes "Map<Key,int>".
        if (name.ends_with("::")) name.resize(begin);
    }
    return name;
}
