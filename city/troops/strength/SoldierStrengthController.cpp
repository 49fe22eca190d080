/*
 * Manages the steps that strengthen soldiers: their levels, prices, conditions and effects.
 * ParsePushInit creates a model for each config row and has to run before replies are read,
 * because ParseReply only fills models that exist. Fetching the data and raising a level both go
 * through ParseReply, which updates the models, the table of effect values and the stock of
 * crystals. Raising a level also takes the item from the bag and passes the new totals to the
 * game's effects.
 */
#include "city/troops/strength/SoldierStrengthController.h"

#include "app/localization/Lang.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/operations/PanelSources.h"
#include "city/resources/ResourceModel.h"
#include "config/general/BuildingTables.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "ui/core/UIManager.h"

namespace {

// A part that is missing and one that is no number both give no value, so callers need a single
// check. In "10|20", index 1 gives 20 and index 2 gives nothing.
std::optional<int32_t> NumberAt(std::string_view list, size_t index, char separator = '|') {
    const std::vector<std::string_view> parts = Split(list, separator);
    return index < parts.size() ? ParseNumber<int32_t>(parts[index]) : std::nullopt;
}

}  // namespace

// ---- a step ----

void SoldierStrengthModel::ParseFromServer(const SFSObject& data) {
    data.Read("level", scienceLv).Read("max_lv", scienceMaxLv);
    data.Read("para1", para1).Read("para2", para2).Read("nextPara2", nextPara2);
    data.Read("research_need", resCondition).Read("building_condition", buildCondition);
    data.Read("equip_condition", scienceCondition);
    const std::string item = data.EnsureGetUtfString("item");
    // The item comes as "id;count": "5001;3" sets itemNeed to 5001 and itemCount to 3. Without
    // exactly two parts both become 0, so the price of the previous level doesn't remain.
    const bool isPair = Split(item, ';').size() == 2;
    itemNeed = isPair ? NumberAt(item, 0, ';').value_or(0) : 0;
    itemCount = isPair ? NumberAt(item, 1, ';').value_or(0) : 0;
}

int32_t SoldierStrengthModel::CrystalCost() const {
    const std::optional<int32_t> amount = NumberAt(resCondition, 1, ';');
    // Both parts of the pair must be numbers, or the price is 0. The first one is only checked:
    // the price is in crystals whatever it says.
    if (!amount || !NumberAt(resCondition, 0, ';')) return 0;
    return Panels::Effects().GetAttributeValue(AttributeType::SPRAY_USE_REDUCE, *amount);
}

// Effects subtract from this price, and could make it negative. Those on the price in crystals divide it.
int32_t SoldierStrengthModel::ItemCost() const {
    // 0 means that no item is needed, and DoStrength then leaves the bag alone.
    if (itemCount < 1) return 0;
    return std::max(Panels::Effects().GetAttributeValue(AttributeType::SPRAY_PAINT_SKILL_BOOK_REDUCE, itemCount), 0);
}

std::string SoldierStrengthModel::UnmetBuildingText() const {
    for (std::string_view part : Split(buildCondition, '|')) {
        const std::optional<int32_t> code = ParseNumber<int32_t>(part);
        if (!code) continue;
        // The last three digits are the level and the rest is the type: 423005 asks for type
        // 423000 at level 5.
        const int32_t level = *code % 1000, type = *code - level;
        // A code with level 0 still requires the building to exist, hence the minimum of 1. The
        // first unmet condition is the one returned, and an empty text means that none was found.
        if (City().GetMaxLvOfBuildByType(static_cast<EnumBuildingType>(type)) >= std::max(level, 1)) continue;
        const auto row = BuildingConfig::GetDataById(type);
        return Lang::GetString("soldier_equip_condition", row ? Lang::GetString(row->Name) : "", level);
    }
    return "";
}

std::string SoldierStrengthModel::Name() const { return Lang::GetString(Config.Name); }

Relationshiptype_Enum SoldierStrengthModel::Relation() const {
    const auto row = Strengthmodelrelationships::GetLineData(Config.Id);
    return row ? row->Strengthmodelrelationships_Relationshiptype_Mask : Relationshiptype_Enum::None;
}

// ---- all of them ----

RefList<SoldierStrengthModel> SoldierStrengthController::ModelsOf(EnumBuildingType barracks,
                                                                  Relationshiptype_Enum relation) const {
    RefList<SoldierStrengthModel> models;
    // Rows whose step has no model are skipped, so the list is empty until ParsePushInit has
    // filled Datas.
    for (const auto& row : Strengthmodelrelationships::GetLineGroupData_Buildid(static_cast<int32_t>(barracks)))
        if (Ptr<SoldierStrengthModel> model = Datas.Get(std::to_string(row->Id));
            model && model->Relation() == relation)
            models.push_back(model);
    return models;
}

bool SoldierStrengthController::IsResEnough(const SoldierStrengthModel& model) {
    // Looks at crystals only; whether the bag has enough of the item needs its own check.
    return Panels::Stock(EnumWorldResourceType::ArmyCrystal) >= model.CrystalCost();
}

void SoldierStrengthController::ParsePushInit(const SFSObject& data) {
    // Filled only once: a repeated push keeps the existing models along with the levels already
    // read into them.
    if (Datas.IsEmpty())
        for (const Soldier_StrengthConfigLine& row : Soldier_StrengthConfig::DataList())
            Datas.Set(std::to_string(row.Id), Make<SoldierStrengthModel>(row));
    if (const SFSObject reform = data.GetSFSObject("hlue"))
        reform.Read("s", SoldierStrengthenReformSwitch).Read("show_lv", SoldierStrengthenReformShowLv);
}

void SoldierStrengthController::ParseReply(const SFSObject& reply) {
    if (const SFSArray steps = reply.GetSFSArray("heighten")) {
        for (const SFSObject& step : steps.Objects()) {
            const Ptr<SoldierStrengthModel> model = Datas.Get(step.EnsureGetUtfString("itemId"));
            // Steps that the config doesn't have are ignored.
            if (!model) continue;
            model->ParseFromServer(step);
            // Comes after the parsing, since it uses the effects, values and level that were just
            // read.
            NoteEffectValues(*model);
        }
        HasData = true;
        // Sent once, when all steps are in and HasData is set. The crystals of the same reply are
        // stored only after this.
        DatasObservable.OnNext(static_cast<int32_t>(Datas.Count()));
    }
    if (const SFSValue crystals = reply.GetData("armyCrystal"))
        Resources().SetResPropertyByType(EnumWorldResourceType::ArmyCrystal, crystals.ToLong());
}

void SoldierStrengthController::NoteEffectValues(const SoldierStrengthModel& model) {
    const std::vector<std::string_view> effects = Split(model.para1, '|');
    for (size_t i = 0; i < effects.size(); ++i) {
        // Values are percentages at the same positions as their effects: "5|12" gives 0.05 and
        // 0.12. A missing one counts as 0.
        auto fraction = [i](const std::string& values) { return float(NumberAt(values, i).value_or(0)) / 100; };
        // An entry that is no known effect is skipped without shifting the others. At the highest
        // level the next value is 0.
        if (GameEffect effect{}; ParseEnum(effects[i], effect))
            mEffects.Set(effect,
                         {model.Config.Id, fraction(model.para2), model.IsMax() ? 0 : fraction(model.nextPara2)});
    }
}

void SoldierStrengthController::SendSoldierStrengthData(Callback<> onData) {
    auto onReply = [this, onData](const SFSObject& reply) {
        ParseReply(reply);
        onData();
    };
    Command("get.heighten.info").Send({this, onReply});
}

void SoldierStrengthController::DoStrength(const Ref<SoldierStrengthModel>& model, const std::string& uuid,
                                           Callback<> onSucceeded, Callback<> onFailed) {
    // The captured copies keep the model and the callbacks alive until the reply comes.
    auto onReply = [=, this](const SFSObject& reply) {
        // First, as the reply has the price of the next level.
        if (const int32_t used = model->ItemCost()) Bag().ConsumeManyItem(model->itemNeed, used);
        ParseReply(reply);
        GameEffectUpdate(reply.EnsureGetUtfString("para1"), reply.EnsureGetUtfString("para2"));
        onSucceeded();
    };
    // After an error nothing is taken from the bag and no model changes. The caller's onFailed
    // runs before the alert appears.
    auto onError = [onFailed](const std::string& code) {
        onFailed();
        UIManager::CreateConfirmAlert(Lang::TextOrKey(code));
    };
    Command command("heighten.levelup");
    command.PutUtfString("itemId", std::to_string(model->Config.Id));
    // The uuid is optional, and its key is left out when there is none.
    if (!uuid.empty()) command.PutUtfString("uuid", uuid);
    command.Waiting().OnError({this, onError}).Send({this, onReply});
}

// The values are his new totals, not gains. At login they come with all other effects.
void SoldierStrengthController::GameEffectUpdate(const std::string& para1, const std::string& para2) {
    for (size_t i = 0; i < Split(para1, '|').size(); ++i)
        if (const auto effect = NumberAt(para1, i), value = NumberAt(para2, i); effect && value)
            GameEffects().UpdateEffectValue(static_cast<GameEffect>(*effect), float(*value),
                                            GESourceType::ARMY_HEIGTHEN);
}

SoldierStrengthController& TroopStrength() { return Systems().Troops()->GetSoldierStrengthController(); }
