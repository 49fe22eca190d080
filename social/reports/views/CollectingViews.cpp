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

// The blocks of a row. Each is made when an entry first has something for it, and hidden for one that has nothing.
class ReportRowWithBlocks : public UIItem {
protected:
    Ptr<ReportBlock> Block(size_t index, bool isShown) {
        Ref<ReportBlock>& block = mBlocks[index];
        if (isShown && !block) block = AddSubitemToNode<ReportBlock>(mNodeBlocks);
        if (block) block->Root()->SetActive(isShown);
        return isShown ? Ptr<ReportBlock>(block) : nullptr;
    }
    Ref<Node> mNodeBlocks;

private:
    std::array<Ref<ReportBlock>, 4> mBlocks;
};

// ---- a fight with a monster ----

constexpr float monsterHeight = 215, tipHeight = 50;

// Giants and New Year's targets: a report says only whether they were beaten, not how much health they lost.
bool HidesHealth(EnumMailType type) {
    return type == MAIL_LARGE_MONSTER_ATTACK || type == MAIL_NEW_YEAR_WISH_BOX || type == MAIL_NEW_YEAR_WISH_MONSTER ||
           type == MAIL_NEW_YEAR_ACTIVE;
}

// A report on a thief mentions when he has taken the maximum damage. Live tables may set one, ours don't.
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

// The damage to bosses, thieves and targets of the weather comes as their "dead".
bool CountsLosses(EnumMailType type) {
    return type == MAIL_NEW_WORLD_BOSS || type == MAIL_THIEF || type == MAIL_WEATHER;
}

std::string TenthsText(double part) { return NumberText(part * 100, "N1") + "%"; }
std::string PercentText(double part) {  // small parts with more decimals
    const double percent = part * 100;
    return NumberText(percent, percent < 0.01 ? "N3" : percent < 0.1 ? "N2" : "N1") + "%";
}

class MailMonsterReportCell : public ReportRowWithBlocks {
public:
    static float HeightOf(const MailMonsterReportModel& report) {
        using Block = ReportBlock;
        const auto rows = [](size_t count, float height) { return static_cast<float>(count) * height; };
        float sum = monsterHeight + (TipOf(report).empty() ? 0 : tipHeight);
        if (!report.Rewards.empty()) sum += Block::TitleHeight + rows(report.Rewards.size(), Block::RewardHeight);
        if (!report.AttAirforceEquipsAttachs.empty())
            sum +=
                Block::TitleHeight + Block::CardsHeight + rows(report.AirforceEquipEffect.Count(), Block::EffectHeight);
        if (!report.AttModel) return sum;
        if (!report.AttModel->ZoEffect.IsEmpty())
            sum += Block::TitleHeight + rows(report.AttModel->ZoEffect.Count(), Block::EffectHeight);
        if (!report.AttModel->HeroList.empty()) sum += Block::HeroesHeight(report.HeroEffect);
        return sum;
    }

    void Binding(const Ref<MailMonsterReportModel>& report) {
        mReport = report;
        const MonsterLook& look = report->Look();
        mLblPos->SetText(PlaceText(report->PointId, report->ServerId));
        mLblTime->SetText(TimeText(report->CreateTime));
        mLblTitle->SetText(Lang::GetString(TitleKey()));
        mLblName->SetText(look.Name);
        mSprIcon->SetAspectRatioAfterDownloading({look.IconSize, look.IconSize});
        mSprIcon->SetHotImageId(look.Icon);
        mSprKill->SetActive(report->KillExtra && report->MonsterResult != EnumMailMonsterResult::None);
        const std::string tip = TipOf(*report);
        mLblTip->SetActive(!tip.empty());
        mLblTip->SetText(tip);
        const bool hasFought = report->MonsterResult != EnumMailMonsterResult::None && !report->KillExtra;
        mNodeFIghtInfo->SetActive(hasFought);
        if (hasFought) ShowFightInfo();
        ShowBlocks();
    }

private:
    void OnBind(Binder& node) override {
        node("NodeTitle/mSprKill", mSprKill)("NodeTitle/mLblTitle", mLblTitle)("NodeTitle/mLblTime", mLblTime);
        node("CCNode/mNodeIcon/mSprIcon", mSprIcon)("CCNode/Texts/Top/mLblName", mLblName);
        node("CCNode/Texts/Top/mLblPos", mLblPos,
             [this] { GoToPlace(mReport->PointId, mReport->ServerId, /*tapsTile=*/true); });
        const std::string fight = "CCNode/Texts/mNodeFIghtInfo";
        node(fight, mNodeFIghtInfo)(fight + "/mNodeDamage", mNodeDamage)(fight + "/mNodeDamage/mLblProcess",
                                                                         mLblProcess);
        node(fight + "/mLblDamage", mLblDamage)(fight + "/mLblLost", mLblLost)(fight + "/mLblTroops", mLblTroops);
        node("mLblTip", mLblTip)("mNodeBlocks", mNodeBlocks);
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

    void ShowFightInfo() {
        const MailMonsterAttModel troops = mReport->AttModel.value_or(MailMonsterAttModel());
        const MailMonsterDefModel target = mReport->DefModel.value_or(MailMonsterDefModel());
        const auto pair = [](const std::string& name, const std::string& value) { return name + " " + value; };
        const auto named = [&](const char* key, int64_t count) {
            return Lang::GetString(key) + Lang::GetString("single_colon") + Count(count);
        };
        if (mReport->Type == MAIL_SMILE_BATTLE) {
            mNodeDamage->SetActive(false);
            for (const Ref<StyledText>& label : {mLblDamage, mLblLost}) label->SetActive(true);
            mLblDamage->SetText(
                pair(Lang::GetString("herocome_mail_hurt_text"), NumberText(mReport->SmileDamage, "###,###")));
            // "Soldiers in the team:"
            mLblLost->SetText(pair(Lang::GetString("joker_60"), NumberText(mReport->SmileArmyNum, "###,###")));
            return mLblTroops->SetText("");
        }
        ShowHealth(target);
        const bool isRaindrop = mReport->Type == MAIL_WEATHER && target.WorldType == EnumTileType::WEATHER_RAINDROP;
        for (const Ref<StyledText>& label : {mLblLost, mLblTroops}) label->SetActive(!isRaindrop);
        const std::string damage = DamageText(target);
        mLblDamage->SetActive(!isRaindrop && !damage.empty());
        mLblDamage->SetText(damage);
        // "Wounded"
        mLblLost->SetText(named("monster_power_lost", troops.PowerLost) + "   " + named("105545", troops.Hurt));
        mLblTroops->SetText(Lang::GetString(108600, Count(troops.Total)) + "   " +  // "Troops: {0}"
                            named("105546", troops.Survived));                      // "Survivors"
    }

    void ShowHealth(const MailMonsterDefModel& target) {
        const bool isSnowman = mReport->Type == MAIL_THIEF && target.WorldType == EnumTileType::ChristmasBoss;
        const bool isWeather =
            target.WorldType == EnumTileType::WEATHER_STONE || target.WorldType == EnumTileType::WEATHER_RAINDROP;
        const bool hasHealth =
            !HidesHealth(mReport->Type) && !isSnowman && (mReport->Type != MAIL_WEATHER || isWeather);
        mNodeDamage->SetActive(hasHealth);
        if (!hasHealth) return;
        const bool countsLosses = CountsLosses(mReport->Type);
        double left = std::clamp(PartOf(target, target.MonsterCurHp), 0.0, 1.0);
        if (!countsLosses) left = std::nearbyint(left * 1000) / 1000;
        mNodeDamage->SetValue(static_cast<float>(left));
        mLblProcess->SetText(target.WorldType == EnumTileType::WEATHER_RAINDROP
                                 ? Format("{0}/{1}", target.MonsterCurHp, target.MonsterMaxHp)
                             : target.MonsterMaxHp < 1 ? "0"
                             : countsLosses            ? TenthsText(left)
                                                       : PercentText(left));
    }

    static double PartOf(const MailMonsterDefModel& target, int32_t health) {
        return target.MonsterMaxHp < 1 ? 0 : static_cast<double>(health) / target.MonsterMaxHp;
    }

    // The share of its health that it has lost; for bosses also the number.
    std::string DamageText(const MailMonsterDefModel& target) const {
        const EnumMailType type = mReport->Type;
        if (HidesHealth(type)) return "";
        const bool isLoss = CountsLosses(type);
        const int32_t damage = isLoss ? std::max(target.Dead, 0) : target.MonsterDamageHp;
        const std::string title = Lang::GetString("herocome_mail_hurt_text") + " ";
        if (type == MAIL_THIEF && target.WorldType == EnumTileType::ChristmasBoss) return title + Count(damage);
        const double part = PartOf(target, damage);
        const std::string share = isLoss ? "-" + TenthsText(part) : target.MonsterMaxHp < 1 ? "0" : PercentText(part);
        const bool hasNumber = (isLoss && type != MAIL_WEATHER) || type == MAIL_ALLIANCE_BOSS_ATTACK;
        return title + share + (hasNumber ? "  (" + Count(damage) + ")" : "");
    }

    void ShowBlocks() {
        const MailMonsterReportModel& report = *mReport;
        const MailMonsterAttModel* troops = report.AttModel ? &*report.AttModel : nullptr;
        if (auto block = Block(0, troops && !troops->ZoEffect.IsEmpty())) block->ShowEffects(troops->ZoEffect);
        if (auto block = Block(1, !report.Rewards.empty()))
            block->ShowRewards(report.Rewards, troops ? troops->VipExtExp : 0, 0);
        if (auto block = Block(2, troops && !troops->HeroList.empty()))
            block->ShowHeroes(troops->HeroList, report.HeroEffect, report.Type != MAIL_SMILE_BATTLE);
        if (auto block = Block(3, !report.AttAirforceEquipsAttachs.empty()))
            block->ShowEquipment(report.AttAirforceEquipsAttachs, report.AirforceEquipEffect);
    }

    Ref<MailMonsterReportModel> mReport;
    Ref<Node> mSprKill, mNodeFIghtInfo;
    Ref<UIHotImage> mSprIcon;
    Ref<Slider> mNodeDamage;
    Ref<StyledText> mLblTitle, mLblTime, mLblName, mLblPos, mLblProcess, mLblDamage, mLblLost, mLblTroops, mLblTip;
};

// ---- a gathering ----

class MailResourceCollectionCell : public ReportRowWithBlocks {
public:
    static float HeightOf(const MailCollectModel& entry) {
        using Block = ReportBlock;
        constexpr float title = 50, withoutRewards = 90;
        if (entry.Rewards.empty()) return withoutRewards;
        const float rewards = Block::TitleHeight + static_cast<float>(entry.Rewards.size()) * Block::RewardHeight;
        const float equipment = entry.AttAirforceEquipsAttachs.empty()
                                    ? 0
                                    : Block::TitleHeight + Block::CardsHeight +
                                          static_cast<float>(entry.AirforceEquipEffect.Count()) * Block::EffectHeight;
        return title + rewards + Block::HeroesHeight(entry.HeroEffect) + equipment;
    }

    void Binding(const Ref<MailCollectModel>& entry) {
        mMailCollectModel = entry;
        const bool hasRewards = !entry->Rewards.empty();
        constexpr size_t yearLength = 5;  // with the character after it
        mLblPos->SetText(PlaceText(entry->PointId, entry->ServerId));
        mLblTime->SetText(TimeText(entry->CreateTime).substr(yearLength));
        // "Get More"
        mLblName->SetText(hasRewards ? MineName() : Lang::GetString("goto_get_text"));
        mLblTip->SetActive(!hasRewards);
        if (auto block = Block(0, hasRewards)) block->ShowRewards(entry->Rewards, 0, entry->ExtraRes);
        if (auto block = Block(1, hasRewards)) block->ShowHeroes(entry->HeroList, entry->HeroEffect);
        if (auto block = Block(2, hasRewards && !entry->AttAirforceEquipsAttachs.empty()))
            block->ShowEquipment(entry->AttAirforceEquipsAttachs, entry->AirforceEquipEffect);
    }

private:
    void OnBind(Binder& node) override {
        node("TItle/mLblName", mLblName)("TItle/mLblTime", mLblTime)("mLblTip", mLblTip)("mNodeBlocks", mNodeBlocks);
        node("TItle/mLblPos", mLblPos,
             [this] { GoToPlace(mMailCollectModel->PointId, mMailCollectModel->ServerId, /*tapsTile=*/true); });
    }
    std::string MineName() const {
        const EnumWorldResourceType resource =
            RewardSpec::GetWorldResTypeByRewardType(mMailCollectModel->Rewards.front()->RewardType);
        constexpr int32_t superMine = -1;
        if (mMailCollectModel->Level == superMine) return AreaMineSpec::GetSuperMineNameByType(resource);
        return Format("Lv.{0} {1}", mMailCollectModel->Level, WorldMapSpec::GetResourceProductByType(resource));
    }

    Ref<MailCollectModel> mMailCollectModel;
    Ref<StyledText> mLblName, mLblPos, mLblTime;
    Ref<Node> mLblTip;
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
    node("mSprPoster", mSprPoster)("mInfoList", mInfoList)("mBottomMenu", mBottomMenu);
}

void CollectingMailView::OnInitializeComponent() {
    Controller().MailRefreshObserver.Subscribe({this, &CollectingMailView::RefreshSaveBtnStatus}).AddTo(Disposables());
    Controller().MailDeleteObserver.Subscribe({this, [this] { Close(); }}).AddTo(Disposables());
    mInfoList->onTableViewEndDrag.AddListener({this, &CollectingMailView::TableViewEndDrag});
}

void CollectingMailView::ShowMail(const Ref<MailInfoModel>& mail) {
    using enum EnumMailMenuItemType;
    mMail = mail;
    mMenuItemSave =
        ShowItems<MailMenuItem>(mBottomMenu, std::vector{Save, Delete},
                                [mail](MailMenuItem& item, EnumMailMenuItemType type) { item.RefreshItem(type, mail); })
            .front();
    RefreshSaveBtnStatus();
    Controller().SendMailDialogReadCommand(mail);
    RefreshRows();
}

void CollectingMailView::RefreshRows() {
    RowList rows;
    AddEntries(rows);
    if (CheckCanRequest()) rows.Add<ReportMoreCell>([](ReportMoreCell&) {});
    ShowRows(mInfoList, rows);
}

void CollectingMailView::RefreshSaveBtnStatus() {
    if (mMail)
        mMenuItemSave->RefreshItem(mMail->Save != 0 ? EnumMailMenuItemType::UnSave : EnumMailMenuItemType::Save, mMail);
}

bool CollectingMailView::CheckCanRequest() const {
    return mMail && static_cast<int32_t>(EntryCount()) < Mails().DataProvider.MailCount.GetTotalCount(mMail->ChannelId);
}

// Sends no further request before the page is shown.
void CollectingMailView::RequestMoreMails() {
    if (mIsRequesting) return;
    mIsRequesting = true;
    constexpr int32_t pageSize = 20;
    Controller().SendGetMoreMails(mMail->ChannelId, static_cast<int32_t>(EntryCount()), pageSize,
                                  {this, &CollectingMailView::RefreshRows}, {this, [this] { mIsRequesting = false; }});
}

void CollectingMailView::TableViewEndDrag() {
    if (mInfoList->IsContentBottom(0) && CheckCanRequest()) RequestMoreMails();
}

// ---- the two lists ----

void MailMonsterReportView::Open(const Ref<MailMonsterReportInfoModel>& report) {
    const auto view = UIManager::CreateActionBarView<MailMonsterReportView>();
    view->mReport = report;
    if (report->Type == MAIL_WEATHER) view->mSprPoster->SetHotImageId("Mail_weather");
    // Today these mails are plain text (MailTypes.cpp), and none comes here.
    if (report->Type == MAIL_NATION_WAR_BOX) view->mSprPoster->SetHotImageId("Mail_guozhan");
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
