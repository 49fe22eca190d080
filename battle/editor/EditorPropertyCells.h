#pragma once
// The rows in which the battle editor shows its models, and the windows for values that aren't typed.

#include "battle/editor/EditorPropertyModels.h"
#include "ui/core/UIObject.h"

namespace EditorPropertyCellFactory {
void CreatePropertyCells(UIContainer& owner, Ptr<TableView> table, const RefList<IPropertyModel>& models);
}

namespace EditorPropertyDetailFactory {
// Opens the window that changes a list, a choice or a class.
void CreatePropertyDetailView(const Ref<IPropertyModel>& model, const Callback<>& completeAction = nullptr);
}  // namespace EditorPropertyDetailFactory

namespace EditorRTSModifyProperty {
void Open(const std::string& description, Callback<std::string> confirmAction);  // asks for a record's id
}
