#include "net/data/SFSDataHelper.h"

#include "app/localization/Lang.h"

namespace {

struct TypeFacts {
    const char* getter;
    const char* name;
};
// From SFSType::Null to Text, which is a string without a getter of its own.
constexpr TypeFacts factsByType[] = {
    {"ErrorGetter", nullptr},
    {"GetBool", "bool"},
    {"GetByte", "byte"},
    {"GetShort", "short"},
    {"GetInt", "int"},
    {"GetLong", "long"},
    {"GetFloat", "float"},
    {"GetDouble", "double"},
    {"GetUtfString", "string"},
    {"GetBoolArray", nullptr},
    {"GetByteArray", nullptr},
    {"GetShortArray", nullptr},
    {"GetIntArray", nullptr},
    {"GetLongArray", nullptr},
    {"GetFloatArray", nullptr},
    {"GetDoubleArray", nullptr},
    {"GetUtfStringArray", nullptr},
    {"ErrorGetter", nullptr},
    {"ErrorGetter", nullptr},
    {"ErrorGetter", nullptr},
    {"ErrorGetter", "string"},
};

}  // namespace

const char* SFSDataHelper::GetGetterFuncName(SFSType dataType) {
    return factsByType[static_cast<int>(dataType)].getter;
}
const char* SFSDataHelper::GetTypeStringForBasicType(SFSType dataType) {
    return factsByType[static_cast<int>(dataType)].name;
}
// An array's type is that of its elements + 8.
SFSType SFSDataHelper::GetBasicDataTypeForArrayType(SFSType dataType) {
    return IsBasicDataArrayType(dataType) ? static_cast<SFSType>(static_cast<int>(dataType) - 8) : SFSType::Null;
}

int64_t SFSDataTypeHelper::GetLongAsSafe(const SFSObject& obj, std::string_view key) {
    const SFSValue value = obj.GetData(key);
    switch (value.Type()) {
        case SFSType::Short:
        case SFSType::Int:
        case SFSType::Long:
        case SFSType::Double:
        case SFSType::UtfString: return value.ToLong();
        default: return value.As<uint8_t>();
    }
}

int32_t SFSDataTypeHelper::GetIntAsSafe(const SFSObject& obj, std::string_view key) {
    const SFSValue value = obj.GetData(key);
    switch (value.Type()) {
        case SFSType::Short:
        case SFSType::Int:
        case SFSType::UtfString: return value.ToInt();
        default: return value.As<uint8_t>();
    }
}

std::string SFSDataTypeHelper::CombineStringWithParams(const SFSObject& data, std::string_view contentKey,
                                                       std::string_view paramsKey,
                                                       std::string (*write)(std::string_view)) {
    const std::string key = data.EnsureGetUtfString(contentKey);
    std::vector<std::string> params;
    for (const SFSValue& each : data.GetSFSArray(paramsKey)) params.push_back(write(each.As<std::string>()));
    if (key.empty() || params.size() > 5) return "";
    const std::string text = Lang::GetString(key);
    if (params.empty()) return text;
    params.resize(5);
    return Format(text, params[0], params[1], params[2], params[3], params[4]);
}
