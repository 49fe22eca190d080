/*
 * Keeps the stage, level and experience of a hero's armband together with the config line for
 * them, and handles its upgrades. ParseFrom and SetArmband write the state and look up Config
 * again, so that the two stay in step. For feeding, GetMaterials_UpLv gathers the usable cards,
 * QuickSelectedMaterialList_UpLv sets their amounts, CalculateUpgrade works out the result on a
 * separate armband, and UpLevel sends the amounts. The hero itself is updated from the server's
 * reply.
 */
#include "heroes/core/growth/HeroArmband.h"

#include <ranges>

#include "city/resources/ResourceModel.h"
#include "heroes/core/HeroCommands.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "heroes/core/skills/Skills.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "ui/alerts/ToastOf.h"

std::span<const ArmbandConfigLine* const> HeroArmband::GetLineListByStage(int32_t stage) {
    return ArmbandConfig::AllBy<&ArmbandConfigLine::Stage>(stage);
}

// Null when the stage has no such level. Config is then null too, which GetCurExpProcess and
// GetSkillAddValue treat as 0.
Ptr<const ArmbandConfigLine> HeroArmband::GetConfigLine(int32_t stage, int32_t level) {
    for (const ArmbandConfigLine* line : GetLineListByStage(stage))
        if (line->Level == level) return line;
    return nullptr;
}

void HeroArmband::ParseFrom(const SFSObject& hero) {
    const SFSObject data = hero.GetSFSObject("armband");
    if (!data) return;
    data.Take("a_lv", SyncInfo.Level).Take("a_c", SyncInfo.Stage).Take("a_exp", SyncInfo.Exp);
    // Must come after the values are taken, since it looks up the line by the new stage and level.
    Config = GetConfigLine(Stage(), Level());
}

void HeroArmband::SetArmband(int32_t stage, int32_t level, int32_t exp) {
    SyncInfo.Stage.SetValue(stage);
    SyncInfo.Level.SetValue(level);
    SyncInfo.Exp.SetValue(exp);
    Config = GetConfigLine(stage, level);
}

float HeroArmband::GetCurExpProcess() const {
    // A missing line or one with 0 points gives 0 instead of a division by zero. With 30 of 120
    // points the part is 0.25; 1 of 2000 is 0.0005 and is cut to 0 below.
    const float part = Config && Config->Points ? static_cast<float>(Exp()) / static_cast<float>(Config->Points) : 0;
    return part < 0.001f ? 0 : part;  // too little to be seen in a bar
}

namespace HeroArmbandSpec {

namespace {

// The series for all heroes must stay first: QuickSelectedMaterialList_UpLv walks the resulting
// list backwards to use the hero's own type before it. Other types get only the common series.
std::vector<HeroMaterialConfig::EnumMaterialType> SeriesFor(EnumHeroAttrType type) {
    using enum HeroMaterialConfig::EnumMaterialType;
    switch (type) {
        case EnumHeroAttrType::Affairs: return {Type_TongYong, Type_Affairs};
        case EnumHeroAttrType::Attack: return {Type_TongYong, Type_Attack};
        case EnumHeroAttrType::Defense: return {Type_TongYong, Type_Defense};
        case EnumHeroAttrType::Tech: return {Type_TongYong, Type_Tech};
        case EnumHeroAttrType::Diplomacy: return {Type_TongYong, Type_Diplomacy};
        default: return {Type_TongYong};
    }
}

}  // namespace

// True means that the hero can't be used: it is missing, its config is unknown, or it is neither
// one's own nor on trial. The check shows no message.
bool CheckHeroIllegal(Ptr<HeroCardInfo> hero) {
    return !hero || hero->Config.IsUnknow ||
           !(hero->IsMyHero() || HeroSpec::CheckExperienceHero(hero, /*popupTip=*/false));
}

Ref<HeroArmband> GetArmbandInfo(int32_t stage, int32_t level) {
    const Ref<HeroArmband> armband = Make<HeroArmband>();
    armband->SetArmband(stage, level, 0);
    return armband;
}

bool IsArmbandFilter(const AbsSkill& skill) {
    return bool(Filter_SkillConfig::LastBy<&Filter_SkillConfigLine::Class>(HeroSkillSpec::GetSkillClass(skill.Id)));
}

// The two results have different units. With power 1, a Power_Rate of 20 gives the fraction 0.2,
// and PowerFactor makes it 1.2. Otherwise a Ratio of 150 gives 15 percent, and SkillFactor makes
// it 1.15. Without an armband or a config line the result is 0, so both factors are 1.
float GetSkillAddValue(Ptr<HeroArmband> armband, int32_t power) {
    if (!armband || !armband->Config) return 0;
    return power == 1 ? static_cast<float>(armband->Config->Power_Rate) / 100
                      : static_cast<float>(armband->Config->Ratio) / 1000 * 100;
}
float SkillPercent(Ptr<HeroArmband> armband) { return GetSkillAddValue(armband, /*power=*/0); }
float PowerFactor(Ptr<HeroArmband> armband) { return GetSkillAddValue(armband, /*power=*/1) + 1; }
float SkillFactor(Ptr<HeroArmband> armband) { return SkillPercent(armband) / 100 + 1; }

std::string StageName(const HeroArmband& armband) {
    return Lang::GetString(armband.Stage() == 1 ? "yingxiongbizhang_3" : "yingxiongbizhang_4");  // "Silver ", "Gold "
}

// ---- limits ----

Ptr<const ArmbandConfigLine> GetMaxStageLevelConfigLine() {
    // Relies on the table ending with the highest level of the highest stage.
    return ArmbandConfig::LineAt(ArmbandConfig::DataCount() - 1);
}

int32_t GetMaxStage() {
    int32_t stage = 1;
    for (const ArmbandConfigLine& line : ArmbandConfig::DataList()) stage = std::max(stage, line.Stage);
    return stage;
}

int32_t GetCurStageMaxLevel(Ptr<HeroArmband> armband) {
    int32_t level = 1;
    for (const ArmbandConfigLine* line : HeroArmband::GetLineListByStage(armband ? armband->Stage() : 0))
        level = std::max(level, line->Level);
    return level;
}

// The highest level that the hero's own level unlocks in the current stage. The last matching line
// wins, not the largest level, so the lines of a stage must be in ascending order. Without an
// armband or a match it is 1.
int32_t GetUpgradeMaxLevel(const HeroCardInfo& hero) {
    int32_t level = 1;
    if (!hero.ArmbandData) return level;
    for (const ArmbandConfigLine* line : HeroArmband::GetLineListByStage(hero.ArmbandData->Stage()))
        if (line->Unlock_Level <= hero.Level()) level = line->Level;
    return level;
}

// The last level of a stage is filled, too: that leads to the next stage.
int32_t GetMaxLevelNeedExp(const HeroCardInfo& hero) {
    const Ref<HeroArmband> armband = hero.ArmbandData;
    if (!armband) return 0;
    const int32_t cap = GetUpgradeMaxLevel(hero);
    // Say levels 1 to 3 need 100, 200 and 300 points, and the armband is at level 1 with 40. If
    // the hero's cap is level 2, only level 1 is filled: 100 - 40 = 60. If the cap is 3, the end
    // of the stage, all three count: 600 - 40 = 560. At a cap below the end the sum is 0, so the
    // result can be 0 or negative.
    const bool fillsStage = cap == GetCurStageMaxLevel(armband);
    int32_t sum = 0;
    for (const ArmbandConfigLine* line : HeroArmband::GetLineListByStage(armband->Stage()))
        if (line->Level >= armband->Level() && (line->Level < cap || fillsStage)) sum += line->Points;
    return sum - armband->Exp();
}

// ---- feeding ----

ArmbandMaterials GetMaterials_UpLv(HeroCardInfo& hero) {
    ArmbandMaterials materials;
    if (CheckHeroIllegal(&hero)) return materials;
    for (const auto series : SeriesFor(hero.Config.Type()))
        for (const auto& each : HeroSources::Heroes().HeroMaterialManager.GetMaterialList(series)) {
            const Ptr<HeroMaterialCardInfo> card = Cast<HeroMaterialCardInfo>(each);
            // Cards that are used up or give no experience are dropped, so later steps can count
            // on a positive value for each card.
            if (card && card->Count.Value() > 0 && card->GetEffectedMaterialExp() > 0) materials.push_back({card});
        }
    return materials;
}

// Uses what fits completely: first the materials of the hero's type, then the stones for all, the highest ones first.
// Then fills the rest in the opposite order.
ArmbandMaterials QuickSelectedMaterialList_UpLv(HeroCardInfo& hero) {
    ArmbandMaterials materials = GetMaterials_UpLv(hero);
    // A level that was full before the hero was high enough for the next one only rises once it is fed again.
    int64_t need = std::max(GetMaxLevelNeedExp(hero), 1);
    // Both passes share need and the amounts, so the second only sees what the first left. Say 250
    // is needed, with three common stones of 10 and five typed ones of 100. The first pass takes
    // two typed (50 left) and three common (20 left). The second finds no common ones left and
    // takes one more typed, going 80 over.
    const auto pick = [&](ArmbandMaterial& material, bool mayExceed) {
        const int64_t exp = material.Card->GetEffectedMaterialExp();
        const int64_t added =
            HeroSpec::CardsToFill(need, exp, material.Card->Count.Value() - material.Amount, mayExceed);
        material.Amount += static_cast<int32_t>(added);
        need -= added * exp;
    };
    for (ArmbandMaterial& material : materials | std::views::reverse) pick(material, /*mayExceed=*/false);
    for (ArmbandMaterial& material : materials) pick(material, /*mayExceed=*/true);
    return materials;
}

// Feeds the levels one after another, which needs the lines in ascending order. With 40 points at
// level 1, 300 more and levels that cost 100, 200 and 300, the total of 340 pays for levels 1 and
// 2 and leaves level 3 with 40. An unusable hero or a missing armband gives a blank result.
Ref<HeroArmband> CalculateUpgrade(HeroCardInfo& hero, const ArmbandMaterials& materials) {
    const Ref<HeroArmband> result = Make<HeroArmband>(), now = hero.ArmbandData;
    if (CheckHeroIllegal(&hero) || !now) return result;
    int64_t total = now->Exp();
    for (const ArmbandMaterial& each : materials) total += int64_t{each.Amount} * each.Card->GetEffectedMaterialExp();
    for (const ArmbandConfigLine* line : HeroArmband::GetLineListByStage(now->Stage())) {
        if (line->Unlock_Level > hero.Level() || line->Level < now->Level()) continue;
        // Set before the points are paid, so the result holds the last level reached. If the hero
        // can go no further, that level keeps all the remaining points, even more than it needs.
        result->SetArmband(now->Stage(), line->Level, static_cast<int32_t>(std::min<int64_t>(total, INT32_MAX)));
        if (total < line->Points) break;
        total -= line->Points;
    }
    return result;
}

// ---- requests ----

void Activate(const std::string& heroUuid, Callback<bool> onResponse) {
    Command("hero.armband.active")
        .PutUtfString("uuid", heroUuid)
        .OnError(ToastErrorThen(onResponse))
        .Waiting()
        .Send(HeroSources::Booking([=](const SFSObject& reply) {
            // Looked up again by UUID when the reply arrives, as the hero may have gone by then.
            // onResponse still gets true in that case.
            const Ptr<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID(heroUuid);  // also one on trial
            if (const SFSObject data = reply.GetSFSObject("h"); hero && data) hero->ParseOnInit(data);
            onResponse(true);
        }));
}

void UpLevel(const std::string& heroUuid, const ArmbandMaterials& materials, Callback<bool> onResponse) {
    SFSArray mats;
    for (const auto& [card, amount] : materials) {
        // The quick selection also returns cards that it took nothing from; they are not sent.
        if (amount <= 0) continue;
        SFSObject record;
        record.PutUtfString("n", card->IdKey);
        record.PutInt("c", amount);
        mats.AddSFSObject(record);
    }
    const auto fail = [onResponse] { onResponse(false); };
    Command("hero.armband.up.level")
        .PutUtfString("uuid", heroUuid)
        .PutSFSArray("mats", mats)
        .OnError(&ToastError)
        // The armband's page takes no press until onResponse is called.
        .OnRefused(fail)
        .OnNoReply(fail)
        .Waiting()
        .Send(HeroSources::Booking([=](const SFSObject& reply) {
            // Stock and hero are updated before onResponse, so that a page redrawn there reads the
            // new values.
            for (const SFSObject& left : reply.GetSFSArray("mats").Objects())
                Resources().UpdateMaterialCount(left.EnsureGetUtfString("n"), left.EnsureGetInt("c"));
            if (const SFSObject hero = reply.GetSFSObject("h")) OwnHeroes().UpdateHeroInfo(hero);
            onResponse(true);
        }));
}

}  // namespace HeroArmbandSpec
