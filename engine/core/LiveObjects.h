#pragma once
// Which shared objects live, by type: tests compare two counts to find what leaked between them.

#include <cstdint>
#include <map>
#include <string>
#include <typeindex>

namespace LiveObjects {
std::map<std::string, int64_t> Count();
}

// A class's simple name, without namespaces and template arguments: "MailSystem".
std::string TypeName(std::type_index type);
template <class T>
std::string TypeName() {
    return TypeName(typeid(T));
}
