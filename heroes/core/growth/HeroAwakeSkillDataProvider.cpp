/*
 * Reads the awake skill table, works out how experience turns into levels, and sends the requests
 * that change a hero's awake skill slots. The table functions keep no state: they split the text
 * columns of a row anew at each call, and the experience functions build on the lists that come
 * out. Learn, Upgrade and Forget share one pattern: the reply first updates the bag, then the slot
 * through UpdateSlot, and last runs the caller's callback, which thus sees both changes. The
 * previews change nothing themselves; they show what would be returned and hand the confirmation
 * to the caller.
 */
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"

#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "player/PlayerSystem.h"
#include "ui/alerts/EffectLevelsAlert.h"
#include "ui/alerts/RewardAlerts.h"
#include "ui/core/UIManager.h"

namespace {

// The entries of "1;100|2;200" that have the given number of parts.
std::vector<std::vector<std::string_view>> AwakeEntries(int32_t skillId,
                                                        std::string_view AwakeskillConfigLine::* column, size_t parts) {
    // The parts are views of the column's text, not copies, so they are good for reading at once
    // and not for keeping past the table.
    std::vector<std::vector<std::string_view>> entries;
    const auto row = HeroAwakeSkillDataProvider::GetAwakeSkillCfgBySkillId(skillId);
    if (!row) return entries;
    for (std::string_view entry : Split((*row).*column, '|')) entries.push_back(Split(entry, ';'));
    // Entries of another length go, so callers may index up to parts - 1 unchecked. With 2,
    // "1;100|2|3;300" leaves {1, 100} and {3, 300}.
    std::erase_if(entries, [&](const auto& entry) { return entry.size() != parts; });
    return entries;
}

// The common start of the requests for one slot; each caller adds its own fields before sending.
Command AboutSlot(const char* name, const std::string& heroUuid, int32_t slot) {
    return Command(name).PutUtfString("h_id", heroUuid).PutInt("p", slot).Waiting();
}

}  // namespace

// ---- the table ----

std::vector<AwakeSkillUpgradeInfo> HeroAwakeSkillDataProvider::GetAwakeSkillUpgradeInfosBySkillId(int32_t skillId) {
    // The order of the column is kept, and the lookups by level count on it: they take level n
    // from position n - 1. The entries must therefore run from level 1 upwards without a gap.
    std::vector<AwakeSkillUpgradeInfo> levels;
    for (const auto& entry : AwakeEntries(skillId, &AwakeskillConfigLine::Upgrade, 3))
        levels.push_back({NumberOrZero(entry[0]), NumberOrZero(entry[1]), NumberOrZero<float>(entry[2])});
    return levels;
}

int32_t HeroAwakeSkillDataProvider::GetMaxLevelBySkillId(int32_t skillId) {
    // The highest level is the one named by the last entry, not the number of entries. A skill
    // without entries has 0, which makes the experience functions stop at once.
    const auto levels = GetAwakeSkillUpgradeInfosBySkillId(skillId);
    return levels.empty() ? 0 : levels.back().Lv;
}

float HeroAwakeSkillDataProvider::GetAwakeSkillEffectValue(int32_t skillId, int32_t level) {
    const auto levels = GetAwakeSkillUpgradeInfosBySkillId(skillId);
    // Level 1 is at index 0. Level 0, or one past the last entry, gives 0 instead of reading
    // outside the list.
    return level >= 1 && level <= std::ssize(levels) ? levels[level - 1].EffectValue : 0;
}

int32_t HeroAwakeSkillDataProvider::GetAwakeSkillPowerBySkillId(int32_t skillId, int32_t level) {
    const auto row = GetAwakeSkillCfgBySkillId(skillId);
    // This column has one number for each level and no pairs, so it is split once: from
    // "10;25;45", level 2 gives 25.
    const std::vector<std::string_view> powers = Split(row ? row->Power : "", ';');
    return level >= 1 && level <= std::ssize(powers) ? NumberOrZero(powers[level - 1]) : 0;
}

int32_t HeroAwakeSkillDataProvider::GetExpByUpgradeConsumeItemId(int32_t skillId, int32_t itemId) {
    // The first entry for the item decides. An item that the skill doesn't accept is worth 0.
    for (const auto& entry : AwakeEntries(skillId, &AwakeskillConfigLine::Level_Item, 2))
        if (NumberOrZero(entry[0]) == itemId) return NumberOrZero(entry[1]);
    return 0;
}

ItemPresenterInfoList HeroAwakeSkillDataProvider::GetLevelUpConsumeBySkillId(int32_t skillId) {
    ItemPresenterInfoList items;
    for (const auto& entry : AwakeEntries(skillId, &AwakeskillConfigLine::Level_Item, 2))
        items.push_back(RewardItemFactory::CreateRewardItem(NumberOrZero(entry[0]), NumberOrZero(entry[1])));
    return items;
}

Ref<ItemPresenterInfo> HeroAwakeSkillDataProvider::GetActiveItemBySkillId(int32_t skillId) {
    const auto row = GetAwakeSkillCfgBySkillId(skillId);
    // An unknown skill gives an empty item instead of a null one.
    return row ? RewardItemFactory::CreateRewardItem(row->Skill_Book, 1) : ItemInfo::CreateEmpty();
}

OrderedMap<int32_t, std::string> HeroAwakeSkillDataProvider::GetAwakeSkillLevelDetail(int32_t skillId) {
    OrderedMap<int32_t, std::string> values;
    // The column has its own pairs of level and value, apart from those in Upgrade. If a level is
    // listed twice, the later entry replaces the earlier one.
    for (const auto& entry : AwakeEntries(skillId, &AwakeskillConfigLine::Show_Effect, 2))
        values[NumberOrZero(entry[0])] =
            HeroSkillSpec::GetAwakeSkillValue(skillId, NumberOrZero<float>(entry[1])).FormatValue;
    return values;
}

std::vector<int32_t> HeroAwakeSkillDataProvider::GetEnableAwakeSkillListByHero(const HeroCardInfo& hero, bool showAll) {
    // A set, because several skills of the hero may share an area. A hero without skill data
    // leaves it empty, and so gets an empty list.
    std::set<int32_t> areas;
    if (hero.Skill)
        for (const Ref<NormalSkill>& skill : hero.Skill->GetNormalSkill()) areas.insert(skill->Config->Area_Id);
    std::vector<int32_t> ids;
    for (const AwakeskillConfigLine& row : AwakeskillConfig::DataList()) {
        const auto base = Skill_BaseConfig::GetDataById(row.Skill_Id);
        // A skill with several rows is listed once, at the place of the first row that passes. The
        // book looked for in the bag is that of the row at hand.
        if (base && areas.contains(base->Area_Id) && !std::ranges::count(ids, row.Skill_Id) &&
            (showAll || Bag().GetItemCount(row.Skill_Book) > 0))
            ids.push_back(row.Skill_Id);
    }
    return ids;
}

void HeroAwakeSkillDataProvider::ShowAwakeSkillDetail(int32_t skillId, int32_t level) {
    // An unknown skill opens no alert.
    if (const auto row = GetAwakeSkillCfgBySkillId(skillId))
        OpenAlert<CrazyRobotWeaponEffectInfoAlert>()->SetData(
            Lang::GetString(row->Name),
            HeroSkillSpec::GetAwakeSkillDesc(skillId, GetAwakeSkillEffectValue(skillId, level)), std::string(row->Icon),
            GetAwakeSkillLevelDetail(skillId));
}

// ---- experience ----

int32_t HeroAwakeSkillDataProvider::GetNeedExp(int32_t skillId, int32_t level) {
    // The experience that leads from this level to the next one. The sums below stop before the
    // highest level, so what its entry says here isn't counted.
    const auto levels = GetAwakeSkillUpgradeInfosBySkillId(skillId);
    return level >= 1 && level <= std::ssize(levels) ? levels[level - 1].Exp : 0;
}

HeroAwakeSkillDataProvider::Progress HeroAwakeSkillDataProvider::CaclExp(int32_t skillId, Progress from,
                                                                         int64_t extraExp) {
    // Say level 1 needs 100, level 2 needs 200, and 3 is the highest. From level 1 with 50, adding
    // 120 makes 170: 100 are spent, and the result is level 2 with 70. Adding 300 makes 350, which
    // reaches level 3, and the 50 left over are dropped.
    const int32_t maxLevel = GetMaxLevelBySkillId(skillId);
    // Summed in 64 bits, since many items together may exceed 32. The cast below is fine because
    // the rest is smaller than a 32-bit need.
    int64_t exp = from.Exp + extraExp;
    int32_t level = from.Level;
    // A level that needs 0, such as level 0, is passed without cost, but only while there is
    // experience left.
    while (exp > 0 && level < maxLevel) {
        const int32_t need = GetNeedExp(skillId, level);
        if (exp < need) return {level, static_cast<int32_t>(exp)};
        exp -= need;
        ++level;
    }
    // Reached with nothing left over, or at the highest level, where experience no longer counts.
    return {level, 0};
}

int32_t HeroAwakeSkillDataProvider::GetMaxLevelNeedExp(const AwakeSkill& skill) {
    const int32_t maxLevel = GetMaxLevelBySkillId(skill.Id);
    // Also covers a skill that the table lacks, whose highest level is 0.
    if (skill.Level >= maxLevel) return 0;
    // What the current level still lacks, then the full need of each level below the highest. With
    // needs of 100 and 200 and 3 as the highest, a skill at level 1 with 30 lacks 70 + 200 = 270.
    int32_t sum = std::max(0, GetNeedExp(skill.Id, skill.Level) - skill.Exp);
    for (int32_t level = skill.Level + 1; level < maxLevel; ++level) sum += std::max(0, GetNeedExp(skill.Id, level));
    return sum;
}

// ---- requests ----

void HeroAwakeSkillDataProvider::UpdateSlot(const std::string& heroUuid, int32_t slot, const SFSObject& info) {
    const Ptr<HeroCardInfo> hero = mParentSystem.HeroListManager.GetHeroByUUID(heroUuid);
    // The hero may have left the list between the request and its reply.
    if (!hero) return;
    hero->UpdateAwakeSkill(slot, info);
    // Comes after the change, so that those who are told read the new skill.
    hero->SubjectRefresh.OnNext(true);
}

void HeroAwakeSkillDataProvider::Learn(const std::string& heroUuid, int32_t slot, int32_t bookId, Callback<> whenDone) {
    // Captures copies, because the caller's strings may be gone when the reply arrives. The same
    // holds for the other requests.
    const auto onReply = [=, this](const SFSObject& reply) {
        if (const SFSObject book = reply.GetSFSObject("item_info")) Bag().UpdateItemInfo(book);
        if (const SFSObject info = reply.GetSFSObject("info")) UpdateSlot(heroUuid, slot, info);
        whenDone();
    };
    AboutSlot("awake.skill.learn", heroUuid, slot)
        .PutUtfString("item_id", std::to_string(bookId))
        .Send({this, onReply});
}

void HeroAwakeSkillDataProvider::Upgrade(const std::string& heroUuid, int32_t slot, const HeroCardCounts& items,
                                         Callback<> whenDone) {
    const auto onReply = [=, this](const SFSObject& reply) {
        // The reply may name several items, as the player can feed different ones in one request.
        for (const SFSObject& item : reply.GetSFSArray("items").Objects())
            Bag().UpdateItemCount(item.EnsureGetInt("item_id"), item.EnsureGetInt("num"));
        if (const SFSObject info = reply.GetSFSObject("info")) UpdateSlot(heroUuid, slot, info);
        whenDone();
    };
    AboutSlot("awake.skill.level", heroUuid, slot)
        .PutSFSArray("a_exp_l", CountRecords(items, "id"))
        .Send({this, onReply});
}

void HeroAwakeSkillDataProvider::PreviewForget(const std::string& heroUuid, int32_t slot,
                                               Callback<int32_t, int32_t> onConfirm) {
    const auto onReply = [onConfirm](const SFSObject& reply) {
        const std::string text = reply.EnsureGetUtfString("item_info");
        const std::vector<std::string_view> cost = Split(text, ';');
        // Here item_info is a text, "item;count", while the reply to the forgetting itself has an
        // object under that key. If it doesn't have two parts, no alert opens and onConfirm isn't
        // called.
        if (cost.size() != 2) return;
        OpenAlert<UIRewardShowAlertV2>()->ShowView(Lang::GetString("awake_21"),  // "Forgetting gives back:"
                                                   Lang::GetString("awake_22"),  // "Forget"
                                                   RewardItemFactory::Parse2RewardList(reply.GetSFSArray("ra")),
                                                   NumberOrZero(cost[0]), NumberOrZero(cost[1]), onConfirm);
    };
    AboutSlot("awake.skill.before.forget", heroUuid, slot).LeadsOn().Send({this, onReply});
}

void HeroAwakeSkillDataProvider::Forget(const std::string& heroUuid, int32_t slot, Callback<> whenDone) {
    const auto onReply = [=, this](const SFSObject& reply) {
        // Booked without an alert of its own, as the next line shows the list, and only if
        // something came back.
        const ItemPresenterInfoList returned = Systems().Item()->GetRewardController().HandleMyRewardSFSAry(
            reply.GetSFSArray("ra"), EnumRewardAlertType::None);
        if (!returned.empty()) UIManager::CreateGetRewardListAlert(returned);
        if (const SFSObject cost = reply.GetSFSObject("item_info")) Bag().UpdateItemCount(cost);
        // The reply isn't read for the slot; an empty object is what the hero gets in place of the
        // skill's data.
        UpdateSlot(heroUuid, slot, SFSObject());
        whenDone();
    };
    AboutSlot("awake.skill.forget", heroUuid, slot).Send({this, onReply});
}

void HeroAwakeSkillDataProvider::ForgetAwakeSkillPreview(const std::string& uuids, Callback<> onConfirm) {
    // "Forgetting gives back:", "Forget"
    PreviewForgetAll(uuids, Lang::GetString("awake_21"), Lang::GetString("awake_22"), std::move(onConfirm));
}

void HeroAwakeSkillDataProvider::PreviewForgetAll(const std::string& uuids, const std::string& title,
                                                  const std::string& button, Callback<> onConfirm) {
    // In contrast to PreviewForget, this reply isn't asked for a cost, and onConfirm gets no
    // arguments.
    const auto preview = [=](const SFSObject& reply) {
        if (!onConfirm.IsLive()) return;  // the view that asked has closed
        UIManager::CreateRewardShowAlert(title, button, RewardItemFactory::Parse2RewardList(reply.GetSFSArray("ra")),
                                         onConfirm);
    };
    Command("awake.skill.view.all.forget").PutUtfString("h_ids", uuids).LeadsOn().Send({this, preview});
}
