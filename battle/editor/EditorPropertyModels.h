#pragma once
// What the battle editor shows and changes. Each value is a model: a name, its text, and what writes that back.

#include "engine/core/Callback.h"
#include "engine/object/Fields.h"

class BattleUnitConfig;

enum class EnumEditorProperty { Type_String, Type_ListString, Type_Class, Type_Desc };

class IPropertyModel : public Counted {
public:
    EnumEditorProperty Type{};
    std::string Name, Value;
    Callback<Ptr<IPropertyModel>> SaveAction;
    RefList<IPropertyModel> List;  // of a list its elements or choices, of a class its rows
    bool CanEditor = false;        // a list whose elements are typed; otherwise one of them is chosen
    bool CanChoose = false;        // a line that is pressed

    void SetValue(std::string value);  // and saves it
    std::vector<std::string> ExtraListValue() const;
    void Refresh();  // a list whose elements are typed shows the first one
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
