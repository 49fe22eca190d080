// The list of fights with monsters.

#include <cmath>

#include "app/specs/ResourceSpec.h"
#include "config/combat/MonsterTables.h"
#include "social/reports/views/CollectingViews.h"
#include "social/reports/views/ReportBlocks.h"
#include "social/reports/views/ReportRows.h"
#include "ui/ViewParts.h"
#include "worldmap/TileType.h"

namespace Mail {

namespace {

using enum EnumMailType;

// Lists fights with monsters, one row for each report. Both ways to open the view store the mail
// in mReport, from which AddEntries makes the rows and states the height of each through HeightOf.
// Binding then fills a cell with its title, its fight and the blocks below. HeightOf and Binding
// work apart from each other and must agree on what is shown, so both ask TipOf and
// ShownHeroEffect. The mail's type decides much of the rest, above all through HidesHealth and
// CountsLosses.
constexpr float monsterHeight = 215, tipHeight = 50;

// Giants and New Year's targets: a report says only whether they were beaten, not how much health they lost.
bool HidesHealth(EnumMailType type) {
    // A type named here has neither a health bar nor a damage text, and its lost fight is titled
    // "Defeat" instead of "monster_was_hit".
    return type == MAIL_LARGE_MONSTER_ATTACK || type == MAIL_NEW_YEAR_WISH_BOX || type == MAIL_NEW_YEAR_WISH_MONSTER ||
           type == MAIL_NEW_YEAR_ACTIVE;
}

// The line under a fight: the target was gone, or a thief has taken the maximum damage. Live tables may set one, ours
// don't. Empty for all others.
std::string TipOf(const MailMonsterReportModel& report) {
    // Comes before the test of the type, since any kind of target may be gone.
    if (report.MonsterResult == EnumMailMonsterResult::None)
        return Lang::GetString(103787, report.GetMonsterName());  // "{0} was gone when your troops arrived..."
    if (report.Type != MAIL_THIEF || !report.DefModel) return "";
    const EnumTileType place = report.DefModel->WorldType;
    if (place != EnumTileType::EasterMonster && place != EnumTileType::EasterBoss &&
        place != EnumTileType::ChristmasBoss)
        return "";
    const auto thief = Christmas_ThiefConfig::GetDataById(report.DefModel->Id);
    // Only the exact maximum counts: with a Max_Damage of 50000, a Dead of 49999 gives no line.
    if (!thief || thief->Max_Damage != report.DefModel->Dead) return "";
    return Lang::GetString("ChristmasAuction_Monsterskill", Lang::GetString(thief->Name),
                           ResourcePresentSpec::GetFormattedResourceString(thief->Max_Damage));
}

// In reports on bosses, thieves and targets of the weather, the damage is MailMonsterDefModel::Dead.
bool CountsLosses(EnumMailType type) {
    // These types also print shares with one decimal throughout, and their remaining health isn't
    // rounded before it is shown.
    return type == MAIL_NEW_WORLD_BOSS || type == MAIL_THIEF || type == MAIL_WEATHER;
}

std::string RoundPercentText(double part) { return NumberText(part * 100, "N1") + "%"; }
std::string PercentText(double part) {  // small parts have more decimals
    const double percent = part * 100;
    // The limits are in percent, not in parts: 0.00005 is 0.005% and needs three decimals, 0.0005
    // is 0.05% and needs two, 0.5 is printed as 50.0%. Nothing at all falls under the first limit
    // and gives 0.000%.
    if (percent < 0.01) return NumberText(percent, "N3") + "%";
    return NumberText(percent, percent < 0.1 ? "N2" : "N1") + "%";
}

// The date stands a little apart from the time of day.
std::string SpacedTimeText(int64_t time) {
    // Only the first space is widened. The text has to contain one, as replace throws
    // std::out_of_range for the position that find returns otherwise.
    std::string text = LocalTimeText(time);
    return text.replace(text.find(' '), 1, "  ");
}

// Against the Smiley only the heroes are shown, not what they add.
const SkillValues& ShownHeroEffect(const MailMonsterReportModel& report) {
    // Static because a reference is returned, which must stay valid after the call.
    static const SkillValues none;
    return report.Type == MAIL_SMILE_BATTLE ? none : report.HeroEffect;
}

class MailMonsterReportCell : public ReportRowWithBlocks {
public:
    // Static, as the list needs the height without having a cell. Whatever is added to Binding or
    // ShowBlocks needs its height here as well.
    static float HeightOf(const MailMonsterReportModel& report) {
        // 215 for the fight alone, 265 with a line under it.
        const float fight = monsterHeight + (TipOf(report).empty() ? 0 : tipHeight);
        const float sum = fight + ReportBlock::RewardsHeight(report.Rewards) +
                          ReportBlock::EquipmentHeight(report.AttAirforceEquipsAttachs, report.AirforceEquipEffect);
        // The bonuses and the heroes are both read from AttModel, so without it their heights are
        // left out.
        if (!report.AttModel) return sum;
        // HeroesHeight is told the effects but not the list, so it can't know that there are no
        // heroes; that is tested here, as ShowBlocks does.
        const float heroes =
            report.AttModel->HeroList.empty()
                ? 0
                : ReportBlock::HeroesHeight(ShownHeroEffect(report), /*saysNone=*/report.Type != MAIL_SMILE_BATTLE);
        return sum + ReportBlock::EffectsHeight(report.AttModel->ZoEffect) + heroes;
    }

    void Binding(const Ref<MailMonsterReportModel>& report) {
        // Has to come first: TitleKey and the Show methods below read mReport, not the argument.
        mReport = report;
        const MonsterLook& look = report->Look();
        mPlace->SetActive(report->Type != MAIL_SMILE_BATTLE);
        mPlace->SetText(PlaceText(report->PointId, report->ServerId));
        mTime->SetText(SpacedTimeText(report->CreateTime));
        mTitle->SetText(Lang::GetString(TitleKey()));
        mName->SetText(look.Name);
        mIcon->SetAspectRatioAfterDownloading({look.IconSize, look.IconSize});
        mIcon->SetHotImageId(look.Icon);
        // A target that was gone has no mark even if KillExtra is set; TitleKey tests the two in
        // the same order.
        mKillMark->SetActive(report->KillExtra && report->MonsterResult != EnumMailMonsterResult::None);
        const std::string tip = TipOf(*report);
        // Switched both ways, so a cell that is bound again keeps nothing of its last report.
        mTip->SetActive(!tip.empty());
        mTip->SetText(tip);
        // The finishing blow has the mark and its title but no numbers, and neither has a target
        // that was gone.
        const bool hasFought = report->MonsterResult != EnumMailMonsterResult::None && !report->KillExtra;
        mFightPart->SetActive(hasFought);
        if (hasFought && report->Type == MAIL_SMILE_BATTLE)
            ShowSmileFight();
        else if (hasFought)
            ShowFightInfo();
        ShowBlocks();
    }

private:
    void OnBind(Binder& node) override {
        node("NodeTitle/mSprKill", mKillMark)("NodeTitle/mLblTitle", mTitle)("NodeTitle/mLblTime", mTime);
        node("CCNode/mNodeIcon/mSprIcon", mIcon)("CCNode/Texts/Top/mLblName", mName);
        // The click reads mReport when it happens, so it leads to the place of the report bound
        // last.
        node("CCNode/Texts/Top/mLblPos", mPlace,
             [this] { GoToPlace(mReport->PointId, mReport->ServerId, /*opensTile=*/true); });
        const std::string fight = "CCNode/Texts/mNodeFIghtInfo";
        node(fight, mFightPart)(fight + "/mNodeDamage", mHealthBar)(fight + "/mNodeDamage/mLblProcess", mHealth);
        node(fight + "/mLblDamage", mDamage)(fight + "/mLblLost", mLosses)(fight + "/mLblTroops", mTroops);
        node("mLblTip", mTip)("mNodeBlocks", mBlocksPart);
    }

    // The first match wins, so the order matters. The Smiley is a victory whatever the result
    // says, and a lost target is named before the finishing blow. A Failed result gives
    // "monster_was_hit" for MAIL_THIEF but "105118" for MAIL_LARGE_MONSTER_ATTACK.
    const char* TitleKey() const {
        if (mReport->Type == MAIL_SMILE_BATTLE) return "105117";                       // "Victory"
        if (mReport->MonsterResult == EnumMailMonsterResult::None) return "103786";    // "Target lost"
        if (mReport->KillExtra) return "164198";                                       // "Finishing blow"
        if (mReport->Type == MAIL_WEATHER) return "weather12";                         // "Weather"
        if (mReport->MonsterResult != EnumMailMonsterResult::Failed) return "105117";  // "Victory"
        // "Defeat"
        return HidesHealth(mReport->Type) ? "105118" : "monster_was_hit";  // a boss may stand many blows
    }

    // Only the damage, and how many soldiers the team had.
    void ShowSmileFight() {
        mHealthBar->SetActive(false);
        // ShowFightInfo may have hidden these labels for an earlier report in the same cell.
        for (const Ref<StyledText>& label : {mDamage, mLosses}) label->SetActive(true);
        mDamage->SetText(Lang::GetString("herocome_mail_hurt_text") + " " +
                         NumberText(mReport->SmileDamage, "###,###"));
        // "Soldiers in the team:"
        mLosses->SetText(Lang::GetString("joker_60") + " " + NumberText(mReport->SmileArmyNum, "###,###"));
        // Emptied for the same reason: the troops of an earlier fight could still stand here.
        mTroops->SetText("");
    }

    void ShowFightInfo() {
        // A missing model is replaced by a default one, so the lines below need no tests for it.
        const MailMonsterAttModel troops = mReport->AttModel.value_or(MailMonsterAttModel());
        const MailMonsterDefModel target = mReport->DefModel.value_or(MailMonsterDefModel());
        const auto named = [](const char* key, int64_t count) {
            return Lang::Labelled(Lang::GetString(key), CountText(count));
        };
        ShowHealth(target);
        const bool isRaindrop = mReport->Type == MAIL_WEATHER && target.WorldType == EnumTileType::WEATHER_RAINDROP;
        // A raindrop shows its health alone; losses, troops and damage are all hidden.
        for (const Ref<StyledText>& label : {mLosses, mTroops}) label->SetActive(!isRaindrop);
        const std::string damage = DamageText(target);
        // The damage text is empty for the types of HidesHealth, and then the label goes too.
        mDamage->SetActive(!isRaindrop && !damage.empty());
        mDamage->SetText(damage);
        // "Wounded"
        mLosses->SetText(named("monster_power_lost", troops.PowerLost) + "   " + named("105545", troops.Hurt));
        mTroops->SetText(Lang::GetString(108600, CountText(troops.Total)) + "   " +  // "Troops: {0}"
                         named("105546", troops.Survived));                          // "Survivors"
    }

    void ShowHealth(const MailMonsterDefModel& target) {
        const bool isSnowman = mReport->Type == MAIL_THIEF && target.WorldType == EnumTileType::ChristmasBoss;
        const bool isWeather =
            target.WorldType == EnumTileType::WEATHER_STONE || target.WorldType == EnumTileType::WEATHER_RAINDROP;
        // Of the weather's targets only the stone and the raindrop have a bar. The ChristmasBoss
        // of a thief mail has none, and DamageText accordingly gives it no share.
        const bool hasHealth =
            !HidesHealth(mReport->Type) && !isSnowman && (mReport->Type != MAIL_WEATHER || isWeather);
        mHealthBar->SetActive(hasHealth);
        if (!hasHealth) return;
        // Health below zero or above the maximum must not push the slider out of its range.
        double left = std::clamp(PartOf(target, target.MonsterCurHp), 0.0, 1.0);
        // Rounded to a tenth of a percent before both uses, so that the bar and the text agree:
        // 0.4567 becomes 0.457 and reads 45.7%.
        if (!CountsLosses(mReport->Type)) left = std::nearbyint(left * 1000) / 1000;
        mHealthBar->SetValue(static_cast<float>(left));
        mHealth->SetText(HealthText(target, left));
    }

    std::string HealthText(const MailMonsterDefModel& target, double left) const {
        // A raindrop's health is given as counts, such as 3/10, straight from the model and not
        // from the clamped part.
        if (target.WorldType == EnumTileType::WEATHER_RAINDROP)
            return Format("{0}/{1}", target.MonsterCurHp, target.MonsterMaxHp);
        if (target.MonsterMaxHp < 1) return "0";
        return CountsLosses(mReport->Type) ? RoundPercentText(left) : PercentText(left);
    }

    static double PartOf(const MailMonsterDefModel& target, int32_t health) {
        // The cast makes it a division of doubles: 250 of 1000 is 0.25, where integers would give
        // 0. A maximum below 1 gives 0 instead of a division by zero.
        return target.MonsterMaxHp < 1 ? 0 : static_cast<double>(health) / target.MonsterMaxHp;
    }

    std::string ShareText(const MailMonsterDefModel& target, int32_t damage) const {
        const double part = PartOf(target, damage);
        // For 125 of 1000 this gives -12.5%, and the line below 12.5% without the sign.
        if (CountsLosses(mReport->Type)) return "-" + RoundPercentText(part);
        return target.MonsterMaxHp < 1 ? "0" : PercentText(part);
    }

    // The share of its health that it has lost; for bosses also the number.
    std::string DamageText(const MailMonsterDefModel& target) const {
        const EnumMailType type = mReport->Type;
        if (HidesHealth(type)) return "";
        const bool isLoss = CountsLosses(type);
        // The number comes from a different field for each group of types; a negative Dead counts
        // as no damage.
        const int32_t damage = isLoss ? std::max(target.Dead, 0) : target.MonsterDamageHp;
        const std::string title = Lang::GetString("herocome_mail_hurt_text") + " ";
        if (type == MAIL_THIEF && target.WorldType == EnumTileType::ChristmasBoss) return title + CountText(damage);
        // The number follows the share for world bosses, thieves and alliance bosses. A world boss
        // with a Dead of 300 and a maximum of 1000 has -30.0%, then the count in brackets; a
        // target of the weather has the share alone.
        const bool hasNumber = (isLoss && type != MAIL_WEATHER) || type == MAIL_ALLIANCE_BOSS_ATTACK;
        return title + ShareText(target, damage) + (hasNumber ? "  (" + CountText(damage) + ")" : "");
    }

    void ShowBlocks() {
        const MailMonsterReportModel& report = *mReport;
        // Null when the report says nothing of the troops; the tests below rely on that before
        // they follow it.
        const MailMonsterAttModel* troops = report.AttModel ? &*report.AttModel : nullptr;
        if (auto block = Block(Bonuses, troops && !troops->ZoEffect.IsEmpty())) block->ShowEffects(troops->ZoEffect);
        // Rewards don't depend on AttModel: without it they are shown with no extra VIP
        // experience.
        if (auto block = Block(Rewards, !report.Rewards.empty()))
            block->ShowRewards(report.Rewards, troops ? troops->VipExtExp : 0, /*extraResources=*/0);
        // The same conditions as in HeightOf, including saysNone; if they differed, the row's
        // height wouldn't fit its blocks.
        if (auto block = Block(Heroes, troops && !troops->HeroList.empty()))
            block->ShowHeroes(troops->HeroList, ShownHeroEffect(report), /*saysNone=*/report.Type != MAIL_SMILE_BATTLE);
        if (auto block = Block(Equipment, !report.AttAirforceEquipsAttachs.empty()))
            block->ShowEquipment(report.AttAirforceEquipsAttachs, report.AirforceEquipEffect);
    }

    Ref<MailMonsterReportModel> mReport;
    Ref<Node> mKillMark, mFightPart;
    Ref<UIHotImage> mIcon;
    Ref<Slider> mHealthBar;   // what is left of the target's health
    Ref<StyledText> mHealth;  // the same in numbers
    Ref<StyledText> mTitle, mTime, mName, mPlace, mDamage, mLosses, mTroops, mTip;
};

}  // namespace

void MailMonsterReportView::Open(const Ref<MailMonsterReportInfoModel>& report) {
    const auto view = UIManager::CreateActionBarView<MailMonsterReportView>();
    view->mReport = report;
    // Other types keep the poster of the template.
    if (report->Type == MAIL_WEATHER) view->mPoster->SetHotImageId("Mail_weather");
    // Nobody opens this kind here yet: its mails are plain text (MailTypes.cpp).
    if (report->Type == MAIL_NATION_WAR_BOX) view->mPoster->SetHotImageId("Mail_guozhan");
    view->ShowMail(report);
}

void MailMonsterReportView::OpenSmileTreasure(const Ref<MailMonsterReportInfoModel>& report) {
    const auto view = UIManager::CreateActionBarView<MailMonsterReportView>();
    view->mReport = report;
    // This list has no bottom menu and a title bar of its own, and it asks for its rows directly
    // instead of going through ShowMail.
    view->mBottomMenu->SetActive(false);
    view->SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("joker_23"));  // "Smiley Treasure"
    view->RefreshRows();
}

void MailMonsterReportView::AddEntries(RowList& rows) {
    // The cell and its height are made from the same report, which keeps the two in step.
    for (const Ref<MailMonsterReportModel>& report : mReport->MonsterReports)
        rows.Add<MailMonsterReportCell>(report).Height(MailMonsterReportCell::HeightOf(*report));
}

}  // namespace Mail
