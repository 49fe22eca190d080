/*
 * Looks up facts about types in one table and reads values whose type may vary. The type functions
 * go through FactsOf, which also answers for types that the table lacks. The readers pick a
 * conversion by the stored type and leave the rest to the strict As, which refuses what doesn't
 * fit.
 */
#include "net/data/SFSDataHelper.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "net/data/SFSWire.h"

namespace {

// The defaults are the answer for types without a getter or a basic name.
struct TypeFacts {
    SFSType type;
    const char* getter = "ErrorGetter";
    const char* name = nullptr;
};
constexpr TypeFacts typeFacts[] = {
    {SFSType::Bool, "GetBool", "bool"},       {SFSType::Byte, "GetByte", "byte"},
    {SFSType::Short, "GetShort", "short"},    {SFSType::Int, "GetInt", "int"},
    {SFSType::Long, "GetLong", "long"},       {SFSType::Float, "GetFloat", "float"},
    {SFSType::Double, "GetDouble", "double"}, {SFSType::UtfString, "GetUtfString", "string"},
    {SFSType::BoolArray, "GetBoolArray"},     {SFSType::ByteArray, "GetByteArray"},
    {SFSType::ShortArray, "GetShortArray"},   {SFSType::IntArray, "GetIntArray"},
    {SFSType::LongArray, "GetLongArray"},     {SFSType::FloatArray, "GetFloatArray"},
    {SFSType::DoubleArray, "GetDoubleArray"}, {SFSType::UtfStringArray, "GetUtfStringArray"},
    {SFSType::Text, "ErrorGetter", "string"},  // a string without a getter of its own
};

TypeFacts FactsOf(SFSType type) {
    // The search compares the type field alone. A miss yields the end pointer, which must not be
    // read, hence the fresh TypeFacts: for Object it says "ErrorGetter" and no name.
    const TypeFacts* found = std::ranges::find(typeFacts, type, &TypeFacts::type);
    return found == std::end(typeFacts) ? TypeFacts{type} : *found;
}

}  // namespace

const char* SFSDataHelper::GetGetterFuncName(SFSType dataType) { return FactsOf(dataType).getter; }
const char* SFSDataHelper::GetTypeStringForBasicType(SFSType dataType) { return FactsOf(dataType).name; }
SFSType SFSDataHelper::GetBasicDataTypeForArrayType(SFSType dataType) {
    // ElementType is asked only about typed lists: IntArray gives Int, while the mixed Array gives
    // Null.
    return IsBasicDataArrayType(dataType) ? SFSWire::ElementType(dataType) : SFSType::Null;
}

int64_t SFSDataTypeHelper::GetLongAsSafe(const SFSObject& obj, std::string_view key) {
    const SFSValue value = obj.GetData(key);
    // A double loses its fraction, so 2.9 gives 2; the text "2.5" gives 0.
    switch (value.Type()) {
        case SFSType::Short:
        case SFSType::Int:
        case SFSType::Long:
        case SFSType::Double:
        case SFSType::UtfString: return value.ToLong();
        // Bytes land here, and so does a missing key, for which As gives 0. For a Bool or an
        // Object As throws, unless an SFSTolerance exists: then it logs the fault and gives 0.
        default: return value.As<uint8_t>();
    }
}

int32_t SFSDataTypeHelper::GetIntAsSafe(const SFSObject& obj, std::string_view key) {
    const SFSValue value = obj.GetData(key);
    switch (value.Type()) {
        case SFSType::Short:
        case SFSType::Int:
        case SFSType::UtfString: return value.ToInt();
        // A Long lands here too and is refused, not cut down to 32 bits.
        default: return value.As<uint8_t>();
    }
}

std::string SFSDataTypeHelper::CombineStringWithParams(const SFSObject& data, std::string_view contentKey,
                                                       std::string_view paramsKey,
                                                       std::string (*write)(std::string_view)) {
    const std::string key = data.EnsureGetUtfString(contentKey);
    std::vector<std::string> params;
    // As is strict, so a parameter stored as a number throws and isn't turned into text.
    for (const SFSValue& each : data.GetSFSArray(paramsKey)) params.push_back(write(each.As<std::string>()));
    constexpr size_t maxParams = 5;
    // Six parameters give an empty text, not one with the sixth left out.
    if (key.empty() || params.size() > maxParams) return "";
    const std::string text = Lang::GetString(key);
    // Returned as it is, so without parameters FormatWith never sees the text.
    if (params.empty()) return text;
    params.resize(maxParams);  // places without a parameter stay empty
    return FormatWith(text, params);
}
