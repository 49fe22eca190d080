/*
 * Lets JSON data and objects of the game server be walked in the same way: lists and inner objects
 * come back as further readers. A JSON reader for a part points into the document that it shares
 * with its parent.
 */
#include "scene/properties/values/DataReaderProperty.h"

// Each part keeps the whole, so that nothing is copied.
Ref<IDataReader> JsonDataReaderProperty::Part(const JsonValue& part) const {
    // Static, because the reader keeps only a pointer to it.
    static const JsonValue nothing;
    const bool isObject = part.GetKind() == JsonValue::Kind::Object;
    // The pointer leads to the part but counts as a share of the whole, so a part may outlive the
    // reader it came from.
    return Make<JsonDataReaderProperty>(std::shared_ptr<const JsonValue>(target, isObject ? &part : &nothing));
}

IDataReader::List JsonDataReaderProperty::GetArray(const std::string& key) const {
    const JsonValue& array = (*target)[key];
    if (array.GetKind() != JsonValue::Kind::List) return {};
    RefList<IDataReader> readers;
    for (const JsonValue& each : array.Items()) readers.push_back(Part(each));
    return readers;
}

Ref<IDataReader> JsonDataReaderProperty::GetObject(const std::string& key) const {
    const JsonValue& object = (*target)[key];
    return object.GetKind() == JsonValue::Kind::Object ? Part(object) : nullptr;
}

std::string JsonDataReaderProperty::ToString() const { return target->IsNull() ? "" : target->Text(); }

IDataReader::List SFSDataReaderProperty::GetArray(const std::string& key) const {
    const SFSArray array = target.GetSFSArray(key);
    if (!array) return {};
    RefList<IDataReader> readers;
    // Null is sorted out before the conversion, so it gives an empty reader.
    for (const SFSValue& each : array)
        readers.push_back(
            Make<SFSDataReaderProperty>(each.Type() == SFSType::Null ? SFSObject(nullptr) : each.As<SFSObject>()));
    return readers;
}

Ref<IDataReader> SFSDataReaderProperty::GetObject(const std::string& key) const {
    const SFSObject object = target.GetSFSObject(key);
    if (!object) return nullptr;
    return Make<SFSDataReaderProperty>(object);
}
