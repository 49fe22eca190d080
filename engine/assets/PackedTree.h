#pragma once
// The tree of a template as it stands in a bundle.

#include "engine/assets/PackedFields.h"
#include "engine/object/Node.h"

// `findAsset` answers where an asset stands that a field refers to.
void PackTree(Ptr<Node> tree, NameTable& names, const FieldPacker::Refer& findAsset, ByteWriter& to);
// `setAsset` sets a field that refers to an asset.
Ref<Node> UnpackTree(const std::vector<std::string>& names, const FieldUnpacker::Refer& setAsset, ByteReader& from);
