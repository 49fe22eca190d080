/*
 * Turns the fields of an object into bytes and back. Pack stores a count, then for each field that
 * differs from a fresh object the number of its name and its value, wrapped as a text. Unpack
 * finds the fields again by name, so their order and number may change between packing and
 * loading. PackValue and UnpackValue go through the same kinds and must agree on each width and
 * order. What a reference means is left to the `refer` callbacks.
 */
#include "engine/assets/PackedFields.h"

void FieldPacker::Pack(const FieldList& fields, const FieldList& defaults, ByteWriter& to) const {
    // The count stands in front but is known only at the end, so the fields are gathered here
    // first.
    ByteWriter changed;
    uint32_t count = 0;
    // Fields and defaults are matched by index: both lists must come from objects of the same
    // class.
    for (size_t i = 0; i < fields.fields.size(); ++i) {
        const Field& field = fields.fields[i];
        if (field.type->kind == FieldType::Kind::Listeners) continue;
        ByteWriter value, defaultValue;
        if (field.type->kind == FieldType::Kind::Reference) {  // packing it to compare would already list it as needed
            if (field.type->getReference(field.member) == field.type->getReference(defaults.fields[i].member)) continue;
            PackValue(*field.type, field.member, value);
        } else {
            PackValue(*field.type, field.member, value);
            PackValue(*field.type, defaults.fields[i].member, defaultValue);
            // Comparing the packed forms works for any kind without a comparison of its own. A
            // list counts as one value: when one element differs, the whole list is stored.
            if (value.bytes == defaultValue.bytes) continue;
        }
        ++count;
        changed.Packed(names.Number(field.name));
        changed.Text(value.bytes);
    }
    to.Packed(count);
    to.Put(changed.bytes);
}

void FieldPacker::PackValue(const FieldType& type, void* member, ByteWriter& to) const {
    switch (type.kind) {
        case FieldType::Kind::Bool:
        case FieldType::Kind::Integer:
        // Whatever the width of the member, the reader takes an int64_t, so a field may become
        // wider or narrower without a change of the format.
        case FieldType::Kind::Enum: return to.Write(type.getInteger(member));
        case FieldType::Kind::Number: return to.Write(type.getNumber(member));
        case FieldType::Kind::Text: return to.Text(*static_cast<std::string*>(member));
        case FieldType::Kind::Floats:
            for (int i = 0; i < type.floats; ++i) to.Write(static_cast<float*>(member)[i]);
            return;
        case FieldType::Kind::List:
            to.Write(static_cast<int32_t>(type.count(member)));
            for (size_t i = 0, n = type.count(member); i < n; ++i) PackValue(*type.element, type.at(member, i), to);
            return;
        case FieldType::Kind::Record: {
            FieldList inner;
            type.list(member, inner);
            // A record has no fresh one to compare with here, so all its fields are stored, even
            // those with default values. The form is the same as in Pack, which is why Unpack can
            // read it.
            to.Packed(static_cast<uint32_t>(inner.fields.size()));
            for (const Field& field : inner.fields) {
                ByteWriter value;
                PackValue(*field.type, field.member, value);
                to.Packed(names.Number(field.name));
                to.Text(value.bytes);
            }
            return;
        }
        case FieldType::Kind::Reference: {
            // The number and the component follow only for the kinds that have them: an empty
            // reference is the kind alone.
            PackedReference reference = refer(type.getReference(member));
            to.Write<uint8_t>(reference.kind);
            if (reference.kind != PackedReference::None) to.Packed(reference.number);
            if (reference.kind == PackedReference::ToComponent) to.Packed(reference.component);
            return;
        }
        case FieldType::Kind::Listeners: return;
    }
}

namespace {

// Fields are stored in the list's order, so the search begins at `next`, after the one found last.
const Field* FindFrom(size_t& next, const std::vector<Field>& fields, const std::string& name) {
    // Tries each field once at most and wraps around at the end. With text, size and side, and
    // `next` at 1, looking for side tries size, then side, and leaves `next` at 0. After a search
    // in vain `next` is where it was. An empty list never gets to fields[next].
    for (size_t tried = 0; tried < fields.size(); ++tried) {
        const Field& field = fields[next];
        next = next + 1 == fields.size() ? 0 : next + 1;
        if (name == field.name) return &field;
    }
    return nullptr;
}

}  // namespace

const std::string& FieldUnpacker::Name(ByteReader& from) const {
    uint32_t index = from.Packed();
    // The index comes from the file, so it is checked before it is used.
    if (index >= names.size()) throw BytesError("a name that isn't in the table");
    return names[index];
}

void FieldUnpacker::Unpack(const FieldList& fields, ByteReader& from) const {
    size_t next = 0;
    for (uint32_t remaining = from.Packed(); remaining; --remaining) {
        const std::string& name = Name(from);
        // The value is taken out whole before its field is looked up. A field that is gone is
        // thereby skipped, and reading goes on at the next one.
        ByteReader value(from.Text());
        if (const Field* field = FindFrom(next, fields.fields, name)) UnpackValue(*field->type, field->member, value);
    }
}

void FieldUnpacker::UnpackValue(const FieldType& type, void* member, ByteReader& from) const {
    switch (type.kind) {
        case FieldType::Kind::Bool:
        case FieldType::Kind::Integer:
        case FieldType::Kind::Enum: return type.setInteger(member, from.Read<int64_t>());
        case FieldType::Kind::Number: return type.setNumber(member, from.Read<double>());
        case FieldType::Kind::Text: *static_cast<std::string*>(member) = from.Text(); return;
        case FieldType::Kind::Floats:
            for (int i = 0; i < type.floats; ++i) static_cast<float*>(member)[i] = from.Read<float>();
            return;
        case FieldType::Kind::List: {
            size_t count = from.Count(1);  // each takes at least a byte
            // The elements must exist before `at` can give their addresses.
            type.resize(member, count);
            for (size_t i = 0; i < count; ++i) UnpackValue(*type.element, type.at(member, i), from);
            return;
        }
        case FieldType::Kind::Record: {
            FieldList inner;
            type.list(member, inner);
            // Fields that the stored record lacks keep the values which the element has from its
            // own initialisers.
            return Unpack(inner, from);
        }
        case FieldType::Kind::Reference: {
            PackedReference reference{static_cast<PackedReference::Kind>(from.Read<uint8_t>())};
            if (reference.kind != PackedReference::None) reference.number = from.Packed();
            if (reference.kind == PackedReference::ToComponent) reference.component = from.Packed();
            // Gets the address of the member rather than returning a target, so the callback may
            // also set it later, as TreeUnpacker does for nodes.
            return refer(reference, type, member);
        }
        case FieldType::Kind::Listeners: return;
    }
}
