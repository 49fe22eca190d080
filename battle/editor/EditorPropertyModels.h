#pragma once
// The values that the battle editor shows and changes. Each is a model with a name, a text, and a function that stores
// the text.

#include "engine/core/Callback.h"
#include "engine/object/Fields.h"

class BattleUnitConfig;

enum class EnumEditorProperty { Type_String, Type_ListString, Type_Class, Type_Desc };

class IPropertyModel : public Counted {
public:
    EnumEditorProperty Type{};
    std::string Name, Value;
    Callback<Ptr<IPropertyModel>> SaveAction;
    RefList<IPropertyModel> List;  // a list's elements or choices, or a class's rows
    bool CanEditor = false;        // true: a list with elements to type; false: one to choose from
    bool CanChoose = false;        // true: a row that can be pressed

    void SetValue(std::string value);  // and saves it
    std::vector<std::string> ExtraListValue() const;
    void Refresh();  // typed lists show their first element
};

namespace EditorPropertyModelFactory {

using SaveAction = Callback<Ptr<IPropertyModel>>;

Ref<IPropertyModel> CreatePropertyModel_String(const std::string& name, const std::string& value, SaveAction save);
Ref<IPropertyModel> CreatePropertyModel_Desc(const std::string& text);
Ref<IPropertyModel> CreatePropertyModel_ChooseDesc(const std::string& text, Callback<> choose);
Ref<IPropertyModel> CreatePropertyModel_Enum(const std::string& name, const std::string& value,
                                             std::span<const EnumName> names, SaveAction save);
Ref<IPropertyModel> CreatePropertyModel_Class(const std::string& name, RefList<IPropertyModel> rows);
// Any stored field, changed in place: text, number, truth, enumeration, a list of those, or a record.
Ref<IPropertyModel> CreatePropertyModel_Field(const std::string& name, const Field& field, Callback<> saved = nullptr);

Ref<IPropertyModel> CreatePropertyModel_EditorUnit(const Ref<BattleUnitConfig>& placement);
Ref<IPropertyModel> CreatePropertyModel_EditorMap();
Ref<IPropertyModel> CreatePropertyModel_Export();

}  // namespace EditorPropertyModelFactory
