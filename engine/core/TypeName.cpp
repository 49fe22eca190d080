/*
 * Gives a type's demangled name without scopes or template arguments.
 */
#include <cxxabi.h>

#include <cstdlib>

#include "engine/core/LiveObjects.h"

std::string TypeName(std::type_index type) {
    int status = 0;
    char* demangled = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = demangled ? demangled : type.name();
    std::free(demangled);
    // Cut first, or rfind could find a scope inside the arguments: a::B<c::D> gives B.
    name = name.substr(0, name.find('<'));
    size_t scope = name.rfind("::");
    return scope == std::string::npos ? name : name.substr(scope + 2);
}
