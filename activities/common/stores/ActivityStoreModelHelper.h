#pragma once
// Models of events' stores, some of whose keys depend on the event.

#include "net/data/SFSObject.h"

enum class EnumActivityEventType : int32_t;

class IActivityStoreModel : public virtual Counted {
public:
    EnumActivityEventType ActivityType{};
    virtual void ParseFrom(const SFSObject& data, EnumActivityEventType type) = 0;
};

namespace ActivityStoreModelHelper {

// As SFSObject::Take fills a list of models.
template <class MODEL_TYPE>
void AssignStoreModelArray(const SFSObject& data, std::string_view key, EnumActivityEventType type,
                           RefList<MODEL_TYPE>& container) {
    if (!data.ContainsKey(key)) return;
    container.clear();
    for (const SFSValue& each : data.GetSFSArray(key))
        if (each.Is<SFSObject>()) container.emplace_back(Make<MODEL_TYPE>())->ParseFrom(each.As<SFSObject>(), type);
}

}  // namespace ActivityStoreModelHelper
