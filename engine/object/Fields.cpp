/*
 * Looks a field up by name; the first match counts, and none gives null.
 */
#include "engine/object/Fields.h"

const Field* FieldList::Find(std::string_view name) const {
    for (const Field& field : fields)
        if (field.name == name) return &field;
    return nullptr;
}
