#pragma once
// Stored fields in the format of bundles: names as numbers, and only values that differ from a fresh object's.

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/io/Bytes.h"
#include "engine/object/Fields.h"

// What a reference field points to.
struct PackedReference {
    enum Kind : uint8_t { None, ToNode, ToComponent, ToAsset, ToOutside };
    Kind kind = None;
    uint32_t number = 0;     // of the node in its tree, the asset in its bundle, or the asset outside
    uint32_t component = 0;  // ToComponent: its index on that node
};

// Texts by number, in the order in which they were first named.
class NameTable {
public:
    uint32_t Number(const std::string& name) {
        auto [entry, isNew] = numbers.try_emplace(name, static_cast<uint32_t>(names.size()));
        if (isNew) names.push_back(name);
        return entry->second;
    }
    std::vector<std::string> names;

private:
    std::unordered_map<std::string, uint32_t> numbers;
};

class FieldPacker {
public:
    using Refer = std::function<PackedReference(Counted* object)>;
    FieldPacker(NameTable& names, Refer refer) : names(names), refer(std::move(refer)) {}

    void Pack(const FieldList& fields, const FieldList& defaults, ByteWriter& to) const;

private:
    void PackValue(const FieldType& type, void* member, ByteWriter& to) const;

    NameTable& names;
    Refer refer;
};

class FieldUnpacker {
public:
    using Refer = std::function<void(const PackedReference& to, const FieldType& type, void* member)>;
    FieldUnpacker(const std::vector<std::string>& names, Refer refer) : names(names), refer(std::move(refer)) {}

    // Fields that the object doesn't have any more are passed over.
    void Unpack(const FieldList& fields, ByteReader& from) const;
    const std::string& Name(ByteReader& from) const;

private:
    void UnpackValue(const FieldType& type, void* member, ByteReader& from) const;

    const std::vector<std::string>& names;
    Refer refer;
};
