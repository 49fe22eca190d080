/*
 * Holds the player's chips by uid in ModelDict, turns the server's records into models, and sends
 * the requests to mount and strengthen chips. A model works out its level and the strength of its
 * effects from its total experience and the level table. Mounting and strengthening change the
 * models only when the reply arrives; then the effects of the mounted chips are summed anew and
 * ReplaceChipSubject tells the listeners. HandleNewChip just stores a chip, so renewing the sums
 * is left to its callers.
 */
#include "towerdefence/system/TDChipCtrl.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/combat/MiniGameTables.h"
#include "config/general/GoodsTables.h"
#include "effects/GameEffectSpec.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/views/TDChipViews.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"

namespace {

struct ChipProgress {
    int32_t Level, Exp;  // what is left of the experience counts towards the next level
};
// Pays for one level after the other. If the first three rows cost 100, 200 and 300, an exp of 250
// pays the first and leaves 150, which is less than 200: level 2 with 150. With 700 and no further
// rows it ends at level 3 with 100 left over. The rows have to be in ascending order of level.
ChipProgress ClimbChipLevels(int32_t exp) {
    int32_t level = 0;
    for (const auto& row : Upgrade_LevelConfig::DataList()) {
        level = row.Id;
        if (exp < row.Exp) break;
        exp -= row.Exp;
    }
    return {level, exp};
}

}  // namespace

// ---- a chip ----

TDChipModel::TDChipModel(const SFSObject& data) {
    data.Read("uuid", Uid).Read("building_id", Building).Read("pos", Pos).Read("exp", TotalExp);
    data.Read("upgrade_exp", MaterialExp).Read("specId", CfgId).Read("type", Type).Read("quality", Quality);
    data.Read("main_effect", MainEffect.Id).Read("sub_effect", SubEffect.Id);
    MainEffect.Params = ParseNumbers(data.EnsureGetUtfString("param1"));
    SubEffect.Params = ParseNumbers(data.EnsureGetUtfString("param2"));
    UsableBuildings = ParseNumbers(data.EnsureGetUtfString("available_building"));
    // Has to come after the reads: the name and icon follow from the main effect, and the level
    // from the total experience.
    Init();
}

// Such a chip gets only an id and its experience; no effect is read for it.
TDChipModel::TDChipModel(int32_t id, int32_t exp) : TotalExp(exp) {
    Id = id;
    Init();
}

void TDChipModel::Init() {
    Category = EnumItemPresenterCategory::TowerDefenceChip;
    RewardType = EnumRewardType::R_TowerDefenceChip;
    // A chip has its own uid and experience, so it counts as a single piece and not as a stack.
    Count.SetValue(1);
    if (const auto look = Chip_DisplayConfig::GetDataById(static_cast<int32_t>(MainEffect.Id))) {
        SetName(Lang::GetString(look->Name));
        SetIcon(std::string(look->Icon));
    }
    const ChipProgress progress = ClimbChipLevels(TotalExp);
    Lv = progress.Level;
    DisplayExp = progress.Exp;
}

int32_t TDChipModel::GetLvByExp(int32_t exp) { return ClimbChipLevels(exp).Level; }
int32_t TDChipModel::GetDisplayExpByTotalExp(int32_t exp) { return ClimbChipLevels(exp).Exp; }

// The cost of the one step from lv to the next, not the total up to there. A level that isn't in
// the table gives 0.
int32_t TDChipModel::GetExpOfLv(int32_t lv) {
    const auto row = Upgrade_LevelConfig::GetDataById(lv);
    return row ? row->Exp : 0;
}

// Takes the number of rows as the highest level, so the ids must run from 1 without gaps. With 20
// rows, a chip of level 18 is at the maximum for an addLv of 2.
bool TDChipModel::IsMaxLv(int32_t addLv) const { return Lv + addLv >= std::ssize(Upgrade_LevelConfig::DataList()); }

float TDChipModel::GetEffectValue(const Effect& effect, int32_t lv) const {
    // A lv below 1 stands for the chip's present level. Only the last parameter counts: 50 with an
    // Attrratio of 1.2 gives 60.
    const auto row = Upgrade_LevelConfig::GetDataById(lv < 1 ? Lv : lv);
    return row && !effect.Params.empty() ? static_cast<float>(effect.Params.back()) * row->Attrratio : 0;
}

std::string TDChipModel::GetEffectDesc(const Effect& effect, int32_t lv, int32_t nextLv) const {
    const std::string key = GameEffectSpec::GetDescLangKeyByEffect(effect.Id);
    // The check for parameters also protects texts.back() below, which needs at least one element.
    if (key.empty() || effect.Params.empty()) return "";
    const auto valueAt = [&](int32_t level) {
        return GameEffectSpec::EffectValueFormat(effect.Id, GetEffectValue(effect, level));
    };
    constexpr const char* yellow = "<color=#FFF364FF>{0}</color>";
    std::vector<std::string> texts;
    for (int32_t param : effect.Params) texts.push_back(Format(yellow, param));
    // The last parameter is the one that grows with the level, so its plain number gives way to
    // the computed value. The parameters before it are shown as they are.
    texts.back() = Format("<color=#7DFFFDFF>{0}</color>", valueAt(lv));
    if (nextLv > 0) texts.back() += "+" + Format(yellow, valueAt(nextLv));
    // Fills up with empty texts, so that the four indexes below exist even for an effect with one
    // parameter.
    texts.resize(4);  // no description has more places
    // Some descriptions have a per cent sign of their own, for plain numbers.
    return Replaced(Lang::GetString(key, texts[0], texts[1], texts[2], texts[3]), "%</color>%", "%</color>");
}

RewardItemFactory::Reward RewardItemFactory::CreateTowerDefenceChip(const SFSObject& record, bool isMyGotReward) {
    const SFSValue value = record.GetData("value");
    if (!value.Is<SFSObject>()) return nullptr;
    // Only a reward that the player himself has got goes into his collection. Otherwise the model
    // is made just to be shown, and ModelDict stays as it is.
    Ptr<TDSystem> towers = isMyGotReward ? Systems().TDSys() : nullptr;
    return towers ? towers->TDChipCtrl->HandleNewChip(value.As<SFSObject>())
                  : TDChipCtrl::CreateChipModel(value.As<SFSObject>());
}

// ---- all that he has ----

void TDChipCtrl::ParseInitData(const SFSObject* data) {
    if (!data || !data->ContainsKey("chip_array")) return;
    // The array replaces the whole collection, so chips that it doesn't name are gone. Without the
    // key the old ones stay.
    ModelDict.Clear();
    for (const SFSObject& chip : data->GetSFSArray("chip_array").Objects()) HandleNewChip(chip);
    RefreshEffects();
}

Ref<TDChipModel> TDChipCtrl::HandleNewChip(const SFSObject& data) {
    const Ref<TDChipModel> chip = CreateChipModel(data);
    ModelDict.Set(chip->Uid, chip);
    return chip;
}

// The sums are for effects that don't belong to one base, such as the price of stars. None of our chips has any.
void TDChipCtrl::RefreshEffects() {
    // Summed anew, so that a chip that was taken off or used up drops out. If both effects of a
    // chip have the same id, they add up.
    EffectValues.Clear();
    for (const auto& [uid, chip] : ModelDict)
        if (chip->IsEquip())
            for (const auto* effect : {&chip->MainEffect, &chip->SubEffect})
                EffectValues[effect->Id] += chip->GetEffectValue(*effect);
}

// The key is the slot, so a slot without a chip has no entry.
OrderedMap<int32_t, Ref<TDChipModel>> TDChipCtrl::GetChipsOnBuilding(EnumBuildingType type) const {
    OrderedMap<int32_t, Ref<TDChipModel>> chips;
    for (const auto& [uid, chip] : ModelDict)
        if (chip->Building == type) chips.Set(chip->Pos, chip);
    return chips;
}

// Leaves out chips that are mounted, on this base or another.
RefList<TDChipModel> TDChipCtrl::GetUsableChips(EnumBuildingType type) const {
    RefList<TDChipModel> chips;
    for (const auto& [uid, chip] : ModelDict)
        if (!chip->IsEquip() && std::ranges::count(chip->UsableBuildings, static_cast<int32_t>(type)))
            chips.push_back(chip);
    std::ranges::stable_sort(chips, SortChips);
    return chips;
}

bool TDChipCtrl::SortChips(const Ref<TDChipModel>& chip1, const Ref<TDChipModel>& chip2) {
    // Quality decides first, then the level, then CfgId: quality 4 at level 1 comes before quality
    // 3 at level 9. Chips equal in all three keep their order in the collection, thanks to the
    // stable sort.
    const auto worth = [](const TDChipModel& chip) { return std::tuple(chip.Quality, chip.Lv, chip.CfgId); };
    return worth(*chip1) > worth(*chip2);
}

// ---- requests ----

Ref<TDChipChangeView> TDChipCtrl::ShowChangeChipView(const ItemPresenterInfoList& chipDatas,
                                                     const Ref<ItemPresenterInfo>& curChip,
                                                     Callback<std::string> onConfirm, Callback<std::string> onDemount) {
    const Ref<TDChipChangeView> view = OpenAlert<TDChipChangeView>();
    view->SetData(curChip, chipDatas);
    view->OnConfirm = std::move(onConfirm);
    view->OnDemount = std::move(onDemount);
    return view;
}

void TDChipCtrl::Mount(const std::string& uid, EnumBuildingType type, int32_t pos) {
    // An empty uid means that there is no chip on this side of the exchange. Only the model
    // changes here; the sums are renewed by the caller.
    if (const Ref<TDChipModel> chip = uid.empty() ? nullptr : ModelDict.Get(uid)) {
        chip->Building = type;
        chip->Pos = pos;
    }
}

void TDChipCtrl::ReplaceChip(EnumBuildingType type, const std::string& buildingUid, int32_t pos,
                             const std::string& oldUid, const std::string& newUid) {
    // One empty uid is fine: without an old chip the new one is just mounted, and without a new
    // one the old is just taken off.
    if (oldUid.empty() && newUid.empty()) return;
    const auto replaced = [=, this](const SFSObject&) {
        // The old chip goes first. If both uids were the same, the other order would leave the
        // chip unmounted.
        Mount(oldUid, EnumBuildingType(), 0);
        Mount(newUid, type, pos);
        RefreshEffects();
        ReplaceChipSubject.OnNext();
    };
    Command("chip.replace")
        .PutUtfString("building_id", std::to_string(static_cast<int32_t>(type)))  // the server reads it as a text
        .PutUtfString("building_uid", buildingUid)
        .PutInt("pos", pos)
        .PutUtfString("old_uuid", oldUid)
        .PutUtfString("new_uuid", newUid)
        .Waiting()
        .Send({this, replaced});
}

void TDChipCtrl::StrengthChip(const std::string& uid, const std::vector<std::string>& costUids, Callback<> callback) {
    const auto strengthened = [=, this](const SFSObject& reply) {
        if (const SFSObject chip = reply.GetSFSObject("chipObj")) {
            // If the reply has no "chipObj", the chip stays as it was.
            ModelDict.Remove(uid);  // the new one may have another uid
            HandleNewChip(chip);
        }
        // Removes the chips that the server says it used, not those that were offered in costUids.
        for (const SFSValue& eaten : reply.GetData("cost_uuid").Elements()) DeleteChip(eaten.ToUtfString());
        ToastOf("161827");  // "Strengthened!"
        // Comes after the exchange and the removals, as the strengthened chip may be mounted and
        // now counts with its new level.
        RefreshEffects();
        ReplaceChipSubject.OnNext();
        callback();
    };
    Command("chip.strengthen")
        .PutUtfString("uuid", uid)
        .PutSFSArray("cost_uuid", costUids)
        .Waiting()
        .Send({this, strengthened});
}
