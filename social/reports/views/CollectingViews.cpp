#include "social/reports/views/CollectingViews.h"

#include <cmath>

#include "app/specs/ResourceSpec.h"
#include "app/specs/RewardSpec.h"
#include "config/combat/MonsterTables.h"
#include "foundation/utils/time/TimeHelper.h"
#include "social/mail/views/MailContentItems.h"
#include "social/mail/views/MailViews.h"
#include "social/reports/views/ReportBlocks.h"
#include "social/reports/views/ReportRows.h"
#include "ui/ViewParts.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

using enum EnumMailType;

std::string TimeText(int64_t time) {
    return TimeHelper::GetGameSampleTimeString(static_cast<double>(TimeHelper::Utc2LocalTimeByDaylightOffset(time)));
}

// A row with blocks under it. Each is made when an entry first has something for it, and hidden if one has nothing.
class ReportRowWithBlocks : public UIItem {
protected:
    enum BlockKind : size_t { Bonuses, Rewards, Heroes, Equipment, BlockCount };
    Ptr<ReportBlock> Block(BlockKind kind, bool isShown) {
        Ref<ReportBlock>& block = mBlocks[kind];
        if (isShown && !block) block = AddSubitemToNode<ReportBlock>(mBlocksPart);
        if (block) block->Root()->SetActive(isShown);
        return isShown ? Ptr<ReportBlock>(block) : nullptr;
    }
    Ref<Node> mBlocksPart;

private:
    std::array<Ref<ReportBlock>, BlockCount> mBlocks;
};

// ---- a fight with a monster ----

constexpr float monsterHeight = 215, tipHeight = 50;

// Giants and New Year's targets: a report says only whether they were beaten, not how much health they lost.
bool HidesHealth(EnumMailType type) {
    return type == MAIL_LARGE_MONSTER_ATTACK || type == MAIL_NEW_YEAR_WISH_BOX || type == MAIL_NEW_YEAR_WISH_MONSTER ||
           type == MAIL_NEW_YEAR_ACTIVE;
}

// The line under a fight: the target was gone, or a thief has taken the maximum damage. Live tables may set one, ours
// don't. Empty for all others.
std::string TipOf(const MailMonsterReportModel& report) {
    if (report.MonsterResult == EnumMailMonsterResult::None)
        return Lang::GetString(103787, report.GetMonsterName());  // "{0} was gone when your troops arrived..."
    if (report.Type != MAIL_THIEF || !report.DefModel) return "";
    const EnumTileType place = report.DefModel->WorldType;
    if (place != EnumTileType::EasterMonster && place != EnumTileType::EasterBoss &&
        place != EnumTileType::ChristmasBoss)
        return "";
    const auto thief = Christmas_ThiefConfig::GetDataById(report.DefModel->Id);
    if (!thief || thief->Max_Damage != report.DefModel->Dead) return "";
    return Lang::GetString("ChristmasAuction_Monsterskill", Lang::GetString(thief->Name),
                           ResourcePresentSpec::GetFormattedResourceString(thief->Max_Damage));
}

// In reports on bosses, thieves and targets of the weather, the damage is MailMonsterDefModel::Dead.
bool CountsLosses(EnumMailType type) {
    return type == MAIL_NEW_WORLD_BOSS || type == MAIL_THIEF || type == MAIL_WEATHER;
}

std::string RoundPercentText(double part) { return NumberText(part * 100, "N1") + "%"; }
std::string PercentText(double part) {  // small parts have more decimals
    const double percent = part * 100;
    if (percent < 0.01) return NumberText(percent, "N3") + "%";
    return NumberText(percent, percent < 0.1 ? "N2" : "N1") + "%";
}

class MailMonsterReportCell : public ReportRowWithBlocks {
public:
    static float HeightOf(const MailMonsterReportModel& report) {
        const float fight = monsterHeight + (TipOf(report).empty() ? 0 : tipHeight);
        const float sum = fight + ReportBlock::RewardsHeight(report.Rewards) +
                          ReportBlock::EquipmentHeight(report.AttAirforceEquipsAttachs, report.AirforceEquipEffect);
        if (!report.AttModel) return sum;
        const float heroes = report.AttModel->HeroList.empty() ? 0 : ReportBlock::HeroesHeight(report.HeroEffect);
        return sum + ReportBlock::EffectsHeight(report.AttModel->ZoEffect) + heroes;
    }

    void Binding(const Ref<MailMonsterReportModel>& report) {
        mReport = report;
        const MonsterLook& look = report->Look();
        mPlace->SetText(PlaceText(report->PointId, report->ServerId));
        mTime->SetText(TimeText(report->CreateTime));
        mTitle->SetText(Lang::GetString(TitleKey()));
        mName->SetText(look.Name);
        mIcon->SetAspectRatioAfterDownloading({look.IconSize, look.IconSize});
        mIcon->SetHotImageId(look.Icon);
        mKillMark->SetActive(report->KillExtra && report->MonsterResult != EnumMailMonsterResult::None);
        const std::string tip = TipOf(*report);
        mTip->SetActive(!tip.empty());
        mTip->SetText(tip);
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
        node("CCNode/Texts/Top/mLblPos", mPlace,
             [this] { GoToPlace(mReport->PointId, mReport->ServerId, /*opensTile=*/true); });
        const std::string fight = "CCNode/Texts/mNodeFIghtInfo";
        node(fight, mFightPart)(fight + "/mNodeDamage", mHealthBar)(fight + "/mNodeDamage/mLblProcess", mHealth);
        node(fight + "/mLblDamage", mDamage)(fight + "/mLblLost", mLosses)(fight + "/mLblTroops", mTroops);
        node("mLblTip", mTip)("mNodeBlocks", mBlocksPart);
    }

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
        for (const Ref<StyledText>& label : {mDamage, mLosses}) label->SetActive(true);
        mDamage->SetText(Lang::GetString("herocome_mail_hurt_text") + " " +
                         NumberText(mReport->SmileDamage, "###,###"));
        // "Soldiers in the team:"
        mLosses->SetText(Lang::GetString("joker_60") + " " + NumberText(mReport->SmileArmyNum, "###,###"));
        mTroops->SetText("");
    }

    void ShowFightInfo() {
        const MailMonsterAttModel troops = mReport->AttModel.value_or(MailMonsterAttModel());
        const MailMonsterDefModel target = mReport->DefModel.value_or(MailMonsterDefModel());
        const auto named = [](const char* key, int64_t count) {
            return Lang::GetString(key) + Lang::GetString("single_colon") + CountText(count);
        };
        ShowHealth(target);
        const bool isRaindrop = mReport->Type == MAIL_WEATHER && target.WorldType == EnumTileType::WEATHER_RAINDROP;
        for (const Ref<StyledText>& label : {mLosses, mTroops}) label->SetActive(!isRaindrop);
        const std::string damage = DamageText(target);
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
        const bool hasHealth =
            !HidesHealth(mReport->Type) && !isSnowman && (mReport->Type != MAIL_WEATHER || isWeather);
        mHealthBar->SetActive(hasHealth);
        if (!hasHealth) return;
        double left = std::clamp(PartOf(target, target.MonsterCurHp), 0.0, 1.0);
        if (!CountsLosses(mReport->Type)) left = std::nearbyint(left * 1000) / 1000;
        mHealthBar->SetValue(static_cast<float>(left));
        mHealth->SetText(HealthText(target, left));
    }

    std::string HealthText(const MailMonsterDefModel& target, double left) const {
        if (target.WorldType == EnumTileType::WEATHER_RAINDROP)
            return Format("{0}/{1}", target.MonsterCurHp, target.MonsterMaxHp);
        if (target.MonsterMaxHp < 1) return "0";
        return CountsLosses(mReport->Type) ? RoundPercentText(left) : PercentText(left);
    }

    static double PartOf(const MailMonsterDefModel& target, int32_t health) {
        return target.MonsterMaxHp < 1 ? 0 : static_cast<double>(health) / target.MonsterMaxHp;
    }

    std::string ShareText(const MailMonsterDefModel& target, int32_t damage) const {
        const double part = PartOf(target, damage);
        if (CountsLosses(mReport->Type)) return "-" + RoundPercentText(part);
        return target.MonsterMaxHp < 1 ? "0" : PercentText(part);
    }

    // The share of its health that it has lost; for bosses also the number.
    std::string DamageText(const MailMonsterDefModel& target) const {
        const EnumMailType type = mReport->Type;
        if (HidesHealth(type)) return "";
        const bool isLoss = CountsLosses(type);
        const int32_t damage = isLoss ? std::max(target.Dead, 0) : target.MonsterDamageHp;
        const std::string title = Lang::GetString("herocome_mail_hurt_text") + " ";
        if (type == MAIL_THIEF && target.WorldType == EnumTileType::ChristmasBoss) return title + CountText(damage);
        const bool hasNumber = (isLoss && type != MAIL_WEATHER) || type == MAIL_ALLIANCE_BOSS_ATTACK;
        return title + ShareText(target, damage) + (hasNumber ? "  (" + CountText(damage) + ")" : "");
    }

    void ShowBlocks() {
        const MailMonsterReportModel& report = *mReport;
        const MailMonsterAttModel* troops = report.AttModel ? &*report.AttModel : nullptr;
        if (auto block = Block(Bonuses, troops && !troops->ZoEffect.IsEmpty())) block->ShowEffects(troops->ZoEffect);
        if (auto block = Block(Rewards, !report.Rewards.empty()))
            block->ShowRewards(report.Rewards, troops ? troops->VipExtExp : 0, /*extraResources=*/0);
        if (auto block = Block(Heroes, troops && !troops->HeroList.empty()))
            block->ShowHeroes(troops->HeroList, report.HeroEffect, /*saysNone=*/report.Type != MAIL_SMILE_BATTLE);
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

// ---- a gathering ----

class MailResourceCollectionCell : public ReportRowWithBlocks {
public:
    static float HeightOf(const MailCollectModel& entry) {
        constexpr float title = 50, withoutRewards = 90;
        if (entry.Rewards.empty()) return withoutRewards;
        return title + ReportBlock::RewardsHeight(entry.Rewards) + ReportBlock::HeroesHeight(entry.HeroEffect) +
               ReportBlock::EquipmentHeight(entry.AttAirforceEquipsAttachs, entry.AirforceEquipEffect);
    }

    void Binding(const Ref<MailCollectModel>& entry) {
        mCollection = entry;
        const bool hasRewards = !entry->Rewards.empty();
        constexpr size_t yearLength = 5;  // with the character after it
        mPlace->SetText(PlaceText(entry->PointId, entry->ServerId));
        mTime->SetText(TimeText(entry->CreateTime).substr(yearLength));
        // "Get More"
        mName->SetText(hasRewards ? MineName() : Lang::GetString("goto_get_text"));
        mTip->SetActive(!hasRewards);
        if (auto block = Block(Rewards, hasRewards))
            block->ShowRewards(entry->Rewards, /*extraExperience=*/0, entry->ExtraRes);
        if (auto block = Block(Heroes, hasRewards)) block->ShowHeroes(entry->HeroList, entry->HeroEffect);
        if (auto block = Block(Equipment, hasRewards && !entry->AttAirforceEquipsAttachs.empty()))
            block->ShowEquipment(entry->AttAirforceEquipsAttachs, entry->AirforceEquipEffect);
    }

private:
    void OnBind(Binder& node) override {
        node("TItle/mLblName", mName)("TItle/mLblTime", mTime)("mLblTip", mTip)("mNodeBlocks", mBlocksPart);
        node("TItle/mLblPos", mPlace,
             [this] { GoToPlace(mCollection->PointId, mCollection->ServerId, /*opensTile=*/true); });
    }
    std::string MineName() const {
        const EnumWorldResourceType resource =
            RewardSpec::GetWorldResTypeByRewardType(mCollection->Rewards.front()->RewardType);
        constexpr int32_t superMine = -1;
        if (mCollection->Level == superMine) return AreaMineSpec::GetSuperMineNameByType(resource);
        return Format("Lv.{0} {1}", mCollection->Level, WorldMapSpec::GetResourceProductByType(resource));
    }

    Ref<MailCollectModel> mCollection;
    Ref<StyledText> mName, mPlace, mTime;
    Ref<Node> mTip;
};

class ReportMoreCell : public UIItem {  // under the last entry, when there are more
public:
    ReportMoreCell() { SetAsset("mailsystem/prefab/maillistmorecell.assetbundle"); }
};

}  // namespace

// ---- what both lists do ----

void CollectingMailView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::Mail));
}

void CollectingMailView::OnBind(Binder& node) {
    node("mSprPoster", mPoster)("mInfoList", mEntries)("mBottomMenu", mBottomMenu);
}

void CollectingMailView::OnInitializeComponent() {
    Controller().MailRefreshObserver.Subscribe({this, &CollectingMailView::RefreshSaveButton}).AddTo(Disposables());
    Controller().MailDeleteObserver.Subscribe({this, [this] { Close(); }}).AddTo(Disposables());
    mEntries->onTableViewEndDrag.AddListener({this, &CollectingMailView::OnEndDrag});
}

void CollectingMailView::ShowMail(const Ref<MailInfoModel>& mail) {
    using enum EnumMailMenuItemType;
    mMail = mail;
    mSaveItem =
        ShowItems<MailMenuItem>(mBottomMenu, std::vector{Save, Delete},
                                [mail](MailMenuItem& item, EnumMailMenuItemType type) { item.RefreshItem(type, mail); })
            .front();
    RefreshSaveButton();
    Controller().SendMailDialogReadCommand(mail);
    RefreshRows();
}

void CollectingMailView::RefreshRows() {
    RowList rows;
    AddEntries(rows);
    if (HasMoreOnServer()) rows.Add<ReportMoreCell>([](ReportMoreCell&) {});
    ShowRows(mEntries, rows);
}

void CollectingMailView::RefreshSaveButton() {
    if (mMail) mSaveItem->RefreshSaveState();
}

bool CollectingMailView::HasMoreOnServer() const {
    return mMail && static_cast<int32_t>(EntryCount()) < Mails().DataProvider.MailCount.GetTotalCount(mMail->ChannelId);
}

void CollectingMailView::RequestMoreMails() {
    if (mIsRequesting) return;  // the page before this one isn't shown yet
    mIsRequesting = true;
    constexpr int32_t pageSize = 20;
    Controller().SendGetMoreMails(mMail->ChannelId, static_cast<int32_t>(EntryCount()), pageSize,
                                  {this, &CollectingMailView::RefreshRows}, {this, [this] { mIsRequesting = false; }});
}

void CollectingMailView::OnEndDrag() {
    if (mEntries->IsContentBottom(0) && HasMoreOnServer()) RequestMoreMails();
}

// ---- the two lists ----

void MailMonsterReportView::Open(const Ref<MailMonsterReportInfoModel>& report) {
    const auto view = UIManager::CreateActionBarView<MailMonsterReportView>();
    view->mReport = report;
    if (report->Type == MAIL_WEATHER) view->mPoster->SetHotImageId("Mail_weather");
    // Nobody opens this kind here yet: its mails are plain text (MailTypes.cpp).
    if (report->Type == MAIL_NATION_WAR_BOX) view->mPoster->SetHotImageId("Mail_guozhan");
    view->ShowMail(report);
}

void MailMonsterReportView::OpenSmileTreasure(const Ref<MailMonsterReportInfoModel>& report) {
    const auto view = UIManager::CreateActionBarView<MailMonsterReportView>();
    view->mReport = report;
    view->mBottomMenu->SetActive(false);
    view->SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("joker_23"));  // "Smiley Treasure"
    view->RefreshRows();
}

void MailMonsterReportView::AddEntries(RowList& rows) {
    for (const Ref<MailMonsterReportModel>& report : mReport->MonsterReports)
        rows.Add<MailMonsterReportCell>(report).Height(MailMonsterReportCell::HeightOf(*report));
}

void MailResourceCollectionView::Open(const Ref<MailResourceCollectionInfoModel>& report) {
    const auto view = UIManager::CreateActionBarView<MailResourceCollectionView>();
    view->mReport = report;
    view->ShowMail(report);
}

void MailResourceCollectionView::AddEntries(RowList& rows) {
    for (const Ref<MailCollectModel>& entry : mReport->Collects)
        rows.Add<MailResourceCollectionCell>(entry).Height(MailResourceCollectionCell::HeightOf(*entry));
}

}  // namespace Mail
