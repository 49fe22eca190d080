#pragma once
// Values of any type under the values of an enumeration, such as what an effect is applied with:
//
//   values.SetValue<float>(EnumRTSEffectValue::Damage, 12);
//   float damage;
//   if (values.GetValue(EnumRTSEffectValue::Damage, damage)) ...
//
// A value is read, replaced and removed under the very type it was stored with.

#include <memory>

#include "engine/core/Callback.h"
#include "foundation/basic/schemas/TypeIndex.h"
#include "scene/properties/collections/KeyValueProperty.h"
#include "scene/properties/values/EnumValue.h"

class DynamicValueProperty {
public:
    // `onClear` gets the value when all are cleared. If a value is replaced, its first `onClear` stays.
    template <class T>
    void SetValue(EnumValue name, std::type_identity_t<T> value, Callback<T> onClear = nullptr) {
        std::unique_ptr<TypeValueBase>& stored = values.EnsureGetValue(name.number);
        if (!stored)
            stored = std::make_unique<TypeValue<T>>(std::move(value), std::move(onClear));
        else if (TypeValue<T>* same = As<T>(stored.get()))
            same->value = std::move(value);
    }
    // False, and the type's zero, when there is none.
    template <class T>
    bool GetValue(EnumValue name, T& value) const {
        const std::unique_ptr<TypeValueBase>* stored = values.Find(name.number);
        const TypeValue<T>* found = stored ? As<T>(stored->get()) : nullptr;
        value = found ? found->value : T();
        return found != nullptr;
    }
    template <class T>
    void RemoveValue(EnumValue name) {
        std::unique_ptr<TypeValueBase>* stored = values.Find(name.number);
        if (stored && As<T>(stored->get())) values.Remove(name.number);
    }
    void Clear() {
        KeyValueProperty<int32_t, std::unique_ptr<TypeValueBase>> cleared = std::exchange(values, {});
        for (auto& [name, stored] : cleared) stored->Clear();
    }

private:
    struct TypeValueBase {
        explicit TypeValueBase(int32_t type) : type(type) {}
        virtual ~TypeValueBase() = default;
        virtual void Clear() = 0;
        const int32_t type;
    };
    template <class T>
    struct TypeValue final : TypeValueBase {
        TypeValue(T value, Callback<T> onClear)
            : TypeValueBase(TypeIndex<T>::Type_Index()), value(std::move(value)), onClear(std::move(onClear)) {}
        void Clear() override { onClear(value); }
        T value;
        const Callback<T> onClear;
    };
    template <class T>
    static TypeValue<T>* As(TypeValueBase* stored) {
        return stored->type == TypeIndex<T>::Type_Index() ? static_cast<TypeValue<T>*>(stored) : nullptr;
    }

    KeyValueProperty<int32_t, std::unique_ptr<TypeValueBase>> values;
};
