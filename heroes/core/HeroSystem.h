#pragma once
// The player's heroes.

#include <map>

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "heroes/core/CaptureHeroMgr.h"
#include "heroes/core/HeroCardInfo.h"

class ItemPresenterInfo;
class SFSArray;

enum class HeroGroup { All };

class HeroSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        void SetFiveStarHeroSwitch(const std::string& value) { Unbuilt(); }
        std::map<HeroGroup, RefList<HeroCardInfo>> GetHeroHandBookList() const { return Unbuilt(); }
    } HeroDataHandler;
    struct {
        RefList<HeroCardInfo> GetAllHero() const { return Unbuilt(); }
        RefList<HeroCardInfo> GetStrongestHeroes(int32_t count) const { return Unbuilt(); }
        bool HasHero(int32_t specId) const { return Unbuilt(); }
        bool FlagShowHeroOfficeBubble = false, FlagShowHeroGuardBubble = false;
        void CheckHeroOfficeBubbleFlag() { Unbuilt(); }
        void CheckHeroGuardBubbleFlag() { Unbuilt(); }
        Ptr<HeroCardInfo> GetHeroByUUID(const std::string& uuid) const { return Unbuilt(), nullptr; }
        void UpdateHeroInfo(const SFSObject& heroData) { Unbuilt(); }
    } HeroListManager;
    struct {
        bool EvaluateSwitch = false;
    } HeroEvaluateMgr;
    struct {
        RefList<ItemPresenterInfo> AddHeroPieceAry_Return(const SFSArray& pieces) { return Unbuilt(); }
    } HeroPieceManager;
    CaptureHeroMgr CaptrueHeroManager;

    Ptr<class HeroPromotionView> ShowHeroPromotionLevelView(HeroCardInfo& hero) { return Unbuilt(), nullptr; }
    Ptr<class HeroPromotionView> ShowHeroPromotionStarView(HeroCardInfo& hero) { return Unbuilt(), nullptr; }
    void ShowHeroRecruitView() { Unbuilt(); }
    void ShowHeroReplaceView() { Unbuilt(); }
    void ShowHeroView() { Unbuilt(); }
    void ShowHeroRecycleView() { Unbuilt(); }
    void ShowHeroGuardView() { Unbuilt(); }
    void ShowOfficeView() { Unbuilt(); }
    void ShowPrisonView();
};

namespace HeroSpec {
inline RefList<HeroCardInfo> Parse2HeroList(const SFSArray& heroes) { return Unbuilt(); }
inline std::string GetUUID(const ItemPresenterInfo& heroCard) { return Unbuilt(); }
inline bool IsHero(int32_t specId) { return Unbuilt(); }
inline bool IsExpCard(int32_t specId) { return Unbuilt(); }
inline bool IsRankCard(int32_t specId) { return Unbuilt(); }
inline std::vector<std::string> HeroMaterialConfig() { return Unbuilt(); }  // their keys, by index
inline std::string GetAwakeSkillDisplayValue(int32_t skillId, int32_t rank) { return Unbuilt(); }
}  // namespace HeroSpec
