#pragma once
// A record whose values are members, and are found by their keys as well:
//
//   struct UnitData : DataProperty {
//       ValueProperty<float> Hp;
//       ValueProperty<Vector3> Position;
//       UnitData() : DataProperty(UnitDataType::Length) {
//           InitializeValue(UnitDataType::Hp, Hp);
//           InitializeValue(UnitDataType::Position, Position);
//       }
//   };
//   data.GetValueProperty<float>(UnitDataType::Hp)->SetValue(0);

#include "foundation/basic/schemas/TypeIndex.h"
#include "scene/properties/values/EnumValue.h"
#include "scene/properties/values/ValueProperty.h"

class DataProperty {
public:
    explicit DataProperty(EnumValue capacity) : datas(static_cast<size_t>(std::max(capacity.number, 0))) {}
    DataProperty(const DataProperty&) = delete;
    virtual ~DataProperty() = default;

    // None for a key without a value, or with one of another type.
    template <class T>
    Ptr<ValueProperty<T>> GetValueProperty(EnumValue key) const {
        const size_t at = static_cast<size_t>(key.number);
        if (at >= datas.size() || datas[at].type != TypeIndex<T>::Type_Index()) return nullptr;
        return static_cast<ValueProperty<T>*>(datas[at].value);
    }
    virtual void Clear() { datas.clear(); }  // nothing is found any more; the members stay

protected:
    template <class T>
    void InitializeValue(EnumValue key, ValueProperty<T>& value) {  // the first under a key stays
        const size_t at = static_cast<size_t>(key.number);
        if (at < datas.size() && !datas[at].value) datas[at] = {TypeIndex<T>::Type_Index(), &value};
    }

private:
    struct Data {
        int32_t type = 0;
        void* value = nullptr;
    };
    std::vector<Data> datas;
};
