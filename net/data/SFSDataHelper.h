#pragma once
// Rarer ways to read server objects. Lists of models are filled by SFSObject::Take, maps of them by ReadMap.

#include "net/data/SFSObject.h"

namespace SFSDataHelper {

// Appends an array's elements; one of another type throws SFSTypeError.
template <class T>
void AssignArray(const SFSObject& data, std::string_view rootKey, std::vector<T>& container) {
    if (const SFSValue value = data.GetData(rootKey))
        for (const SFSValue& each : value.Elements()) container.push_back(each.As<T>());
}

// Facts about types. Nothing in the game asks for them.
const char* GetGetterFuncName(SFSType dataType);          // "GetInt", "GetIntArray"; else "ErrorGetter"
const char* GetTypeStringForBasicType(SFSType dataType);  // "int"; none for arrays and the like
inline bool IsBasicDataType(SFSType dataType) { return dataType >= SFSType::Bool && dataType <= SFSType::UtfString; }
inline bool IsBasicDataArrayType(SFSType dataType) {
    return dataType >= SFSType::BoolArray && dataType <= SFSType::UtfStringArray;
}
inline bool IsComplexDataType(SFSType dataType) { return dataType == SFSType::Array || dataType == SFSType::Object; }
SFSType GetBasicDataTypeForArrayType(SFSType dataType);

}  // namespace SFSDataHelper

namespace SFSDataTypeHelper {

// A whole number of 8 to 64 bits, a double or a text; 0 if there is none, and another type throws SFSTypeError. Nobody
// uses these two yet.
int64_t GetLongAsSafe(const SFSObject& obj, std::string_view key);
// The same for 8 to 32 bits, without doubles.
int32_t GetIntAsSafe(const SFSObject& obj, std::string_view key);

// The value if exactly this type is stored, else zero.
template <class T>
T GetDataByKey(const SFSObject& obj, std::string_view key) {
    const SFSValue value = obj.GetData(key);
    return value.Is<T>() ? value.As<T>() : T();
}

// The localized text of a key, with up to five parameters in its places, as `write` gives them; empty for more of them.
std::string CombineStringWithParams(const SFSObject& data, std::string_view contentKey, std::string_view paramsKey,
                                    std::string (*write)(std::string_view));

}  // namespace SFSDataTypeHelper
