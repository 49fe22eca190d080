/*
 * Gathers the controllers for heroes under one system and offers the calls that open their views.
 * The controllers are references bound once in the constructor, so they can be used without a null
 * check for as long as the system lives. The overrides at the end are steps of the system's life,
 * from loading through login data to unloading.
 */
#pragma once
// The player's heroes: OwnHeroes().GetHeroByUUID(uuid). To use another member, include its own header.

#include "app/KelBaseSystem.h"
#include "heroes/core/CaptureHeroMgr.h"
#include "heroes/core/HeroListMgr.h"

class GetHeroView;
class HeroAwakeSkillBookListView;
class HeroInfoView;
class HeroOfficer;
class HeroPromotionView;

class HeroSystem : public KelBaseSystem {
public:
    explicit HeroSystem(KelSystemManager& manager);

    // The word class declares the type on the spot, which saves an include, and is needed where
    // member and type share a name. The order of these members is the order in which the
    // controllers are created.
    class HeroSpecializedSkillEffectProvider& SpecSkillEffectProvider;  // growth/
    class HeroDataHandler& HeroDataHandler;
    class HeroPieceMgr& HeroPieceManager;        // stock/
    class HeroMaterialMgr& HeroMaterialManager;  // stock/
    HeroListMgr& HeroListManager;
    // Held by value, unlike its neighbours, so its full type must be known here and its header is
    // included above.
    CaptureHeroMgr CaptrueHeroManager;
    class HeroLotteryHandler& LotteryHandler;                // heroes/recruit/
    class HeroGuardEffectProvider& GuardEffectProvider;      // posts/
    class HeroOfficerEffectProvider& OfficerEffectProvider;  // posts/
    class HeroMarchEffectProvider& MarchEffectProvider;      // behaviour/
    class HeroEvaluateMgr& HeroEvaluateMgr;
    class HeroAwakeSkillDataProvider& HeroAwakeSkillDataProvider;  // growth/

    // ---- views ----
    void ShowHeroView();
    Ptr<HeroInfoView> ShowHeroInfoView(const HeroCards& cardList, int32_t enterCardIndex,
                                       EnumHeroCardMiddleStyle cardStyle);
    // Returns null when there is no hero to show; so does the variant for enemies.
    Ptr<HeroInfoView> ShowHeroInfoView(Ptr<HeroCardInfo> cardInfo);
    Ptr<HeroInfoView> ShowHeroInfoViewByEnemy(Ptr<HeroCardInfo> cardInfo);
    Ptr<HeroPromotionView> ShowHeroPromotionLevelView(HeroCardInfo& hero);
    Ptr<HeroPromotionView> ShowHeroPromotionStarView(HeroCardInfo& hero);
    Ptr<HeroPromotionView> ShowHeroPromotionRankView(HeroCardInfo& hero);
    void ShowHeroSpecializedSkillChooseView(HeroCardInfo& hero);
    void ShowHeroSpecializedSkillUpgradeView(HeroCardInfo& hero);
    Ptr<HeroAwakeSkillBookListView> ShowHeroAwakeSkillListView(HeroCardInfo& hero);
    void ShowHeroGuardView();
    void ShowOfficeView();
    void ShowOfficeDetailView(HeroOfficer& officer);
    void ShowOfficeUpgradeView(HeroOfficer& officer);
    void ShowOfficerEffectView();  // nobody calls it
    void ShowHeroRecruitView();
    void ShowHeroRecycleView();
    void ShowHeroReplaceView();
    void ShowPrisonView();
    Ptr<GetHeroView> ShowGetHeroView(const HeroCards& heroes);  // one that is open takes them, too

    void OnAddPushCommandHandler() override;
    // Renews the prison and the lottery alone; null is ignored.
    void UpadteCriticalData(const SFSObject* data) override;
    void OnLoaded() override;
    bool OnInitialize(const SFSObject* data) override;
    void OnUnloaded() override;

private:
    void ReportHeroes();

    class HeroUpdatePushHandler& mPushHandler;
    // Weak, so that remembering the view doesn't keep it alive after it closes.
    Weak<GetHeroView> mGetHeroView;
    // Holds the timer started at the first initialization until it fires or the system is
    // unloaded.
    SerialDisposable mAfterLogin;
};
