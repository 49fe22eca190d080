/*
 * Turns stored values into a tree of text models for the battle editor to show, and turns edited
 * text back into those values. A model is built from the current value and carries a SaveAction
 * that knows where to write. SetValue puts the new text into the model and then runs that action,
 * which reads the text back from the model. TextOf and ReadText are the two directions of the
 * conversion for plain fields, while lists and records are split into further models. The later
 * functions put together the rows for a placed unit, the map and the export. Many of the saved
 * actions hold raw pointers or references, so their targets must outlive the model.
 */
#include "battle/editor/EditorPropertyModels.h"

#include "battle/BattleMessages.h"
#include "battle/combat/RTSConfigEnums.h"
#include "battle/editor/RTSEditorProvider.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleGrounds.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "ui/core/UIManager.h"

using Kind = FieldType::Kind;

ENUM_NAMES(EnumRtsBackgroundName, ShaFa, ChuFang, BingXiang, YuShi, SecretBase, NewYear_JP, NewYear_RUS, YuanDan2019_JP,
           ShiNei)

// ---- models ----

void IPropertyModel::SetValue(std::string value) {
    // The text is stored before the action runs because the save functions take the new value from
    // changed->Value, not from an argument.
    Value = std::move(value);
    SaveAction(this);
}

std::vector<std::string> IPropertyModel::ExtraListValue() const {
    std::vector<std::string> values;
    // The elements that ListModel makes have no SaveAction of their own. The list's action
    // collects all their texts through here and stores them together.
    for (const Ref<IPropertyModel>& element : List) values.push_back(element->Value);
    return values;
}

void IPropertyModel::Refresh() {
    // Enumerations are Type_ListString too, but with CanEditor false. They are left alone here,
    // since their Value is the current choice and not the first of the choices.
    if (Type == EnumEditorProperty::Type_ListString && CanEditor) Value = List.empty() ? "" : List.front()->Value;
}

// ---- fields ----

namespace {

// ReadText is the way back, so a kind added to one switch needs its case in the other. Numbers are
// shown with two decimals, 0.5 as 0.50. Lists and records fall to the default and give an empty
// text, because they are shown through models of their own.
std::string TextOf(const FieldType& type, const void* member) {
    switch (type.kind) {
        case Kind::Bool: return type.getInteger(member) ? "True" : "False";
        case Kind::Integer: return std::to_string(type.getInteger(member));
        case Kind::Enum: return EnumTextOf(type.names(), type.getInteger(member));
        case Kind::Number: return Format("{0:F2}", type.getNumber(member));
        case Kind::Text: return *static_cast<const std::string*>(member);
        default: return "";
    }
}

// Bad input is not reported. For truth values only "true" in any case counts, so "True" is stored
// as true but "1" or "yes" as false.
void ReadText(const FieldType& type, void* member, const std::string& text) {
    int64_t value = 0;
    switch (type.kind) {
        case Kind::Bool: return type.setInteger(member, LowerAscii(text) == "true");
        case Kind::Integer: return type.setInteger(member, NumberOrZero<int64_t>(text));  // still being typed
        // The value starts at 0, so a defined number is stored even if the parse assigns nothing.
        case Kind::Enum: ParseEnumOf(type.names(), text, value); return type.setInteger(member, value);
        case Kind::Number: return type.setNumber(member, TypeExtension::ToFloat(text));
        case Kind::Text: *static_cast<std::string*>(member) = text; return;
        default: return;
    }
}

Ref<IPropertyModel> Model(EnumEditorProperty type, const std::string& name, const std::string& value) {
    Ref<IPropertyModel> model = Make<IPropertyModel>();
    model->Type = type;
    model->Name = name;
    model->Value = value;
    return model;
}

Ref<IPropertyModel> ListModel(const std::string& name, const Field& field, const Callback<>& saved) {
    const FieldType& list = *field.type;
    Ref<IPropertyModel> model = Model(EnumEditorProperty::Type_ListString, name, "");
    model->CanEditor = true;
    // Elements are named by their position, starting at "0".
    for (size_t i = 0; i < list.count(field.member); ++i)
        model->List.push_back(
            Model(EnumEditorProperty::Type_String, std::to_string(i), TextOf(*list.element, list.at(field.member, i))));
    // Refresh reads CanEditor and the first element, so it has to come after both are in place.
    model->Refresh();
    // The field is captured by value, but its member pointer still points at the stored list,
    // which must stay where it is while this model is in use.
    model->SaveAction = [field, saved](Ptr<IPropertyModel> changed) {
        const std::vector<std::string> values = changed->ExtraListValue();
        // The stored list is resized first, so that each index written below exists. With two
        // stored elements and a third added in the editor, values has 3 entries, the list grows to
        // 3 and indexes 0 to 2 are all written again. With one removed, the list shrinks by one.
        field.type->resize(field.member, values.size());
        for (size_t i = 0; i < values.size(); ++i)
            ReadText(*field.type->element, field.type->at(field.member, i), values[i]);
        saved();
    };
    return model;
}

}  // namespace

namespace EditorPropertyModelFactory {

Ref<IPropertyModel> CreatePropertyModel_String(const std::string& name, const std::string& value, SaveAction save) {
    Ref<IPropertyModel> model = Model(EnumEditorProperty::Type_String, name, value);
    model->SaveAction = std::move(save);
    return model;
}

Ref<IPropertyModel> CreatePropertyModel_Desc(const std::string& text) {
    return Model(EnumEditorProperty::Type_Desc, "", text);
}

Ref<IPropertyModel> CreatePropertyModel_ChooseDesc(const std::string& text, Callback<> choose) {
    Ref<IPropertyModel> model = CreatePropertyModel_Desc(text);
    model->CanChoose = true;
    // The pressed model is ignored: a row of this sort only triggers choose and has no text to
    // store.
    model->SaveAction = [choose](Ptr<IPropertyModel>) { choose(); };
    return model;
}

Ref<IPropertyModel> CreatePropertyModel_Enum(const std::string& name, const std::string& value,
                                             std::span<const EnumName> names, SaveAction save) {
    // CanEditor keeps its default of false, which marks List as choices to pick from. The choices
    // are plain description rows without an action, and the save function belongs to the
    // enumeration's own model.
    Ref<IPropertyModel> model = Model(EnumEditorProperty::Type_ListString, name, value);
    for (const EnumName& each : names) model->List.push_back(CreatePropertyModel_Desc(each.name));
    model->SaveAction = std::move(save);
    return model;
}

Ref<IPropertyModel> CreatePropertyModel_Class(const std::string& name, RefList<IPropertyModel> rows) {
    Ref<IPropertyModel> model = Model(EnumEditorProperty::Type_Class, name, "");
    model->List = std::move(rows);
    return model;
}

// Picks the model by the field's kind: a list becomes one model with elements, a record becomes a
// class whose rows come from calling this again for each member, and the rest become a single text
// or a choice. The saved callback is handed down unchanged, so an edit deep inside a record
// reports to the same place as an edit at the top.
Ref<IPropertyModel> CreatePropertyModel_Field(const std::string& name, const Field& field, Callback<> saved) {
    if (field.type->kind == Kind::List) return ListModel(name, field, saved);
    if (field.type->kind == Kind::Record) {
        // This list of members is temporary. The save actions copy the Field they need, so they
        // don't depend on it after the return.
        FieldList members;
        field.type->list(field.member, members);
        RefList<IPropertyModel> rows;
        for (const Field& member : members.fields)
            rows.push_back(CreatePropertyModel_Field(member.name, member, saved));
        return CreatePropertyModel_Class(name, std::move(rows));
    }
    // The value is written before saved runs, so a callback that redraws from the stored data sees
    // the new text.
    const SaveAction save = [field, saved](Ptr<IPropertyModel> changed) {
        ReadText(*field.type, field.member, changed->Value);
        saved();
    };
    const std::string value = TextOf(*field.type, field.member);
    return field.type->kind == Kind::Enum ? CreatePropertyModel_Enum(name, value, field.type->names(), save)
                                          : CreatePropertyModel_String(name, value, save);
}

// ---- the windows of the map ----

// The model keeps the placement alive, as it writes to it.
Ref<IPropertyModel> CreatePropertyModel_EditorUnit(const Ref<BattleUnitConfig>& placement) {
    // Without a placement the result is a class with no rows, not a null model.
    if (!placement) return CreatePropertyModel_Class("", {});
    // The outer lambda borrows placement for the length of this call. The inner one copies the
    // Ref, because it runs when the user edits the number, long after the caller's reference may
    // have ended. The member pointer lets one function serve all three parameters.
    const auto number = [&placement](const char* name, int32_t BattleUnitConfig::* member) {
        return CreatePropertyModel_String(name, std::to_string((*placement).*member),
                                          [placement, member](Ptr<IPropertyModel> changed) {
                                              (*placement).*member = TypeExtension::ToInt(changed->Value);
                                          });
    };
    // ID and ConfigId are description rows without a save action, so they are only displayed. The
    // parameters and HeroUuid write straight to the placement.
    return CreatePropertyModel_Class(
        "", {CreatePropertyModel_Desc(Format("ID:{0}", placement->ID)),
             CreatePropertyModel_Desc(Format("ConfigId:{0}", placement->ConfigID)),
             number("Param1", &BattleUnitConfig::Param1), number("Param2", &BattleUnitConfig::Param2),
             number("Param3", &BattleUnitConfig::Param3),
             CreatePropertyModel_String("HeroUuid", placement->HeroUuid, [placement](Ptr<IPropertyModel> changed) {
                 placement->HeroUuid = changed->Value;
             })});
}

namespace {

void ClosePopups() { UIManager::CloseViewInLayers({ViewLayer::Popup}); }

// Pressing the row creates no unit. It publishes a click that names the unit view and the wanted
// unit type, both as enumeration texts.
Ref<IPropertyModel> AddRow(const std::string& text, RTS_UNIT_TYPE type) {
    return CreatePropertyModel_ChooseDesc(text, [type] {
        ClosePopups();
        EditorRTSMessage message{EnumEditorMessage::MainView_Click};
        message.Value = EnumText(EnumEditorViewType::Unit);
        message.Value2 = EnumText(type);
        MessageBroker::Publish(message);
    });
}

// The row keeps a reference to the caller's string and writes to it on each edit, so never pass a
// temporary or a local. The callers here pass the names held by RTSEditorProvider.
Ref<IPropertyModel> FileNameRow(std::string& fileName) {
    // "The map's file"
    return CreatePropertyModel_String("地图文件名", fileName,
                                      [&fileName](Ptr<IPropertyModel> changed) { fileName = changed->Value; });
}

// The save action of the ground choice: changed->Value holds the name of the picked ground, one of
// those listed by NamesOf.
void ChangeGround(Ptr<IPropertyModel> changed) {
    ClosePopups();
    EnumRtsBackgroundName ground{};
    ParseEnum(changed->Value, ground);
    const Ref<BattleMapArrangement>& arrangement = RTSBattleLayer::Find()->BattleMapArrangement;
    // The ground is replaced only if its asset group is reported as available. Otherwise the
    // present ground stays.
    if (arrangement->EnsureRtsAsset(BattleGrounds::Of(ground).assetGroup, /*showAlertView=*/true))
        arrangement->CreateGameBackground(ground);
}

}  // namespace

// "Edit the map": "Add units", "A soldier", "A boss", "A building", "A place for troops"; "Edit the map", "Its ground";
// "Load a map"; "Clear the map", "Cleared!"
Ref<IPropertyModel> CreatePropertyModel_EditorMap() {
    // A config id in text form, the same form in which LoadMap passes ConfigID to
    // CreateEditorUnit.
    constexpr const char* landingField = "305";
    // A Ref is copied here, not a reference, because the actions below capture it and run after
    // this function has returned.
    const Ref<BattleMapArrangement> arrangement = RTSBattleLayer::Find()->BattleMapArrangement;
    // Read once, so the row starts with the ground in use when the window is built.
    const EnumRtsBackgroundName ground = arrangement->PreparationData->BackgroundName;
    return CreatePropertyModel_Class(
        "编辑地图",
        {CreatePropertyModel_Desc("添加战斗单元"), AddRow("添加士兵", RTS_UNIT_TYPE::RTS_UNIT_SOLDIER),
         AddRow("添加Boss", RTS_UNIT_TYPE::RTS_UNIT_BOSS), AddRow("添加建筑", RTS_UNIT_TYPE::RTS_UNIT_BUILD),
         CreatePropertyModel_ChooseDesc("添加投兵区",
                                        [arrangement] {
                                            ClosePopups();
                                            arrangement->CreateEditorUnit(landingField);
                                        }),
         CreatePropertyModel_Desc("编辑地图"), FileNameRow(RTSEditorProvider::MapCfgFileName()),
         CreatePropertyModel_Enum("背景图", EnumText(ground), NamesOf(ground), &ChangeGround),
         CreatePropertyModel_Desc("加载地图"), FileNameRow(RTSEditorProvider::ReadMapCfgFileName()),
         CreatePropertyModel_ChooseDesc("加载地图", &RTSEditorProvider::ReLoadMapCfgFile),
         CreatePropertyModel_Desc("清空地图"), CreatePropertyModel_ChooseDesc("清空地图", [arrangement] {
             ClosePopups();
             arrangement->RemoveAllEditorUnit();
             UIManager::CreateToast("清空成功！");
         })});
}

// "Export": "RTSConfig (the client's config ...)", "MapConfig (the server's config ...)"
Ref<IPropertyModel> CreatePropertyModel_Export() {
    // These rows hold the provider's functions directly. Neither writes a file at once: both first
    // open an alert.
    return CreatePropertyModel_Class(
        "导出配置",
        {CreatePropertyModel_ChooseDesc("RTSConfig(客户端配置，仅支持Loom导出)", &RTSEditorProvider::SaveRTSCfgFile),
         CreatePropertyModel_ChooseDesc("MapConfig(服务端配置pve_level)", &RTSEditorProvider::SaveMapCfgFile)});
}

}  // namespace EditorPropertyModelFactory
