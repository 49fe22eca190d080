#pragma once
// The report of one battle: how it ended, both sides, the loot, and the bonuses of each. For an arena's match
// there are three, behind tabs.

#include "social/reports/BattleReport.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace Mail {

class MailBattleReportEffectItem;
class MailMenuItem;

// In the order in which they stand. The template's nodes are named after them: "mNodeSuperWeapon".
NAMED_ENUM(EnumReportSection, SuperWeapon, StreakInfo, PlayerInfo, Reward, PrisonerHero, PlayerComparison, LadderBuff,
           HeroEffect, HeroTalentEffect, HeroAwakeSkillEffect, AirforceEffect, ScienceEffect, HeightenEffect,
           WeaponEffect, CommandEffect, RobotEffect, ProfessionEffect, TroopEffect, FlagEffect, AllianceScienceEffect,
           FourKingdomsEffect, BigBookEffect, OtherEffect)

class MailBattleReportView : public UIActionBarBaseView {
public:
    static void Open(const Ref<MailBattleReportInfoModel>& report);
    static void OpenWorldArena(const std::map<int32_t, Ref<MailBattleReportInfoModel>>& reports, int32_t curScore,
                               int32_t addScore, bool isAtk, bool win);

private:
    using Section = EnumReportSection;
    struct ArenaMatch {
        std::map<int32_t, Ref<MailBattleReportInfoModel>> Reports;  // by tab
        bool IsAtk = false, IsWon = false;                          // IsWon: the attacker has won

        bool HasReaderWon() const { return IsAtk == IsWon; }
    };

    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    void ShowView(const Ref<MailBattleReportInfoModel>& report);
    void ShowWorldArenaMailView(ArenaMatch match, int32_t curScore, int32_t addScore);
    void ChoosePlayer(bool isAttacker, const std::string& uid);
    void FindPlayers();

    void RefreshTitle();
    std::string TitleText() const;
    std::string PosterName() const;
    std::string NoteText() const;
    void RefreshMenu();
    void RefreshSaveButton();

    void RefreshSections();
    void ShowRewards();
    void ShowLadderBuffs();
    void ShowPrisoners();
    void ShowComparison();
    void ShowEffects();
    void ShowHeroEffects();
    void ShowHeroesOfSides(MailBattleReportEffectItem& panel);
    void ShowHeroesOfPlayers(MailBattleReportEffectItem& panel);
    void ShowAwakenedSkills();
    void ShowCommonEffects(EnumMailEffectType type);
    const Ref<MailPlayerInfo>& PlayerOf(bool isLeft) const { return isLeft ? mLeftPlayer : mRightPlayer; }
    const EffectValues* EffectsOf(EnumMailEffectType type, bool isLeft) const;  // none: nothing was told
    int32_t PlaneOf(bool isLeft) const;                                         // its id; -1: none
    void ShowPlanes(MailBattleReportEffectItem& panel);
    void ShowTraining();
    void ShowAllianceScience();
    Ref<MailBattleReportEffectItem> AddPanel(Section section, const std::string& title);
    void HideEmptySections();
    Ptr<Node> Cleared(Section section);  // its node, without what stood there

    Ref<MailBattleReportInfoModel> mReport;
    std::string mAttackerUid, mDefenderUid;  // whose bonuses are compared
    Ref<MailPlayerInfo> mLeftPlayer, mRightPlayer;
    std::optional<ArenaMatch> mArena;
    Ref<MailMenuItem> mSaveItem;

    Ref<StyledText> mTitle, mTime, mFailNote, mLossCount, mArenaScore;
    Ref<StyledTabView> mTabs;
    Ref<UIHotImage> mPoster;
    Ref<Node> mBottomMenu, mArenaNode;
    std::map<Section, Ref<Node>> mSections;
};

}  // namespace Mail
