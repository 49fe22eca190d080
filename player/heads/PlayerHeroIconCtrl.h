#pragma once
// Heroes' portraits as the player's head: pictures whose version is PlayerHeadSpec::HeroHeads plus a hero's id.

#include "app/KelBaseSystem.h"

class HeroCardInfo;
class Image;
class PlayerSystem;

class PlayerHeroIconCtrl : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;
    using Cards = RefList<HeroCardInfo>;

    static constexpr int32_t mofeiId = 999'999;  // in place of a hero's: the plain head, which the list begins with
    static constexpr size_t PerRow = 5;

    bool System_Pic_Switch = false, Custom_Pic_Switch = false;  // portraits may be chosen; pictures uploaded
    std::vector<std::string> defaultHeroIconList;               // he may use these without the hero
    void ParseFrom(const SFSObject& config);

    std::vector<Cards> GetCurHeroIconData();                       // in rows
    void UpdateCurHeroIconData(int32_t heroId);                    // he has won or lost that one
    void UpdateCurHeroIconSelectedData(const HeroCardInfo& card);  // marks it as tapped
    void UpdateCurHeroIconUsingData(int32_t picVer);               // marks the one that he wears
    Ptr<HeroCardInfo> GetHeroIconDataByHeroId(int32_t id);
    Ptr<HeroCardInfo> GetHeroIconDataByHeroIdFromNoRmoveInfos(int32_t id);  // also a form that the list leaves out
    void DoUpdateHeroIconPicCommand(int32_t heroId, Callback<> action);

    // Shown as long as it is held.
    static Disposable LoadPortrait(const HeroCardInfo& hero, Ptr<Image> image, bool isGray = false);

private:
    void OnLoaded() override;
    void MakeLists();

    Cards mListed, mAllPortraits;
    Ref<HeroCardInfo> mPlainHead;  // the card of mofeiId; none until the lists are made
};
