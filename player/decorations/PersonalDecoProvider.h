#pragma once
// How a player's things look: of each category he wears one decoration. Renderers draw GetDefaultInfo(category)->CId.

#include <map>

#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"
#include "engine/core/OrderedMap.h"
#include "player/decorations/PersonalDecoInfo.h"

class Command;
class PlayerSystem;

class PersonalDecoProvider : public KelSystemController<PlayerSystem>, public ISystemEffectProviderInterface {
public:
    using KelSystemController::KelSystemController;
    using Category = EnumPersonalCategory;
    using Infos = RefList<PersonalDecoInfo>;

    // The looks without a decoration. Wearing the default badge means wearing none.
    static constexpr int32_t DEFAULT_ChatBubble_ID = 9999, DEFAULT_ChatHead_ID = 2000, DEFAULT_HQ_Skin_ID = 3000,
                             DEFAULT_Name_Plate_ID = 4000, DEFAULT_HQ_BADGE_ID = 5000, DEFAULT_March_ID = 6000,
                             DEFAULT_Player_Head_ID = 7000, DEFAULT_Train_ID = 8000, DEFAULT_Home_ID = 9000;
    static int32_t DefaultId(Category category);

    ReactiveProperty<int32_t> CurrentHeadFrameId, CurrentChatBubbleId;  // for the chat

    void ParseInitData(const SFSObject& data);
    void ParseOwned(const SFSObject& data);  // again, in place: open pages show the same decorations
    void AddPushCommandHandler();

    // ---- what there is ----
    Ptr<PersonalDecoInfo> TryGetInfo(Category category, int32_t id) const;
    Infos GetPersonalDecoList(Category category, bool onlyOwned) const;
    Infos GetPersonalDecoListForDisplay(Category category) const;  // without colour variants and other stores' ones
    Ptr<PersonalDecoInfo> GetActivedPersonalDeco(Category category) const;
    // The one that he wears, else the plain one, or the first badge; none when there is neither. The index is its place
    // in the list for display, or -1.
    Ptr<PersonalDecoInfo> GetDefaultInfo(Category category, int32_t* index = nullptr) const;
    bool IsUnlock(const PersonalDecoInfo& info) const;     // he owns the one that comes before it
    bool IsPreUnlock(const PersonalDecoInfo& info) const;  // that one isn't locked, so this one is no secret
    bool IsNeedItemEnough(const PersonalDecoInfo& info) const;
    int32_t GetSkinCount(bool includeDefault) const;  // skins of the city that he owns for good

    // ---- what owning skins grants ----
    std::map<int32_t, float> EffectValues;
    std::string Name() const override { return "SkinOwner"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

    // ---- requests. The callback hears whether it was done; items that they use are taken from the bag ----
    using OnDone = Callback<bool>;
    void ActivePersonalDecoration(const Ref<PersonalDecoInfo>& info, OnDone callback);
    void SendIndividuationColorBorderCommand(const Ref<PersonalDecoInfo>& info, int32_t selectColorId, OnDone callback);
    void ComposeHQBadgeAndActive(const Ref<PersonalDecoInfo>& info, OnDone callback);
    void UnloadHQBadgeToDefault(const Ref<PersonalDecoInfo>& info, OnDone callback);
    void UpgradeDecoration(const Ref<PersonalDecoInfo>& info, const DecoMaterials& items, OnDone callback);
    void AddCurDecoToReadyRemoveId();  // the worn skin's status goes when the server pushes the next one
    void RequestGetRecyclableItemConfig(Callback<OrderedMap<int32_t, int32_t>> callback);  // items and their worth
    void RequestRecycleDecoration(const DecoMaterials& items, OnDone callback);

    // ---- a festival's offers greet him once (DecoFestival.cpp) ----
    OrderedMap<int32_t, int32_t> FestivalCfg;  // decorations, and the ends of their offers in world seconds
    int32_t ScheduleId = 0;
    void ParseInitFestival(const SFSObject& schedule);
    bool NeedToGuide() const;        // he hasn't been greeted yet
    void RefreshGuideFlag() const;   // remembers that he has been
    std::string GetCfgName() const;  // of the decoration on offer
    std::string GetFestivalGuideContent() const;
    int32_t GetCfgDay() const;  // whole days that are left; nobody calls it yet

protected:
    void OnLoaded() override;
    void OnUnloaded() override;

    std::map<Category, Infos> mDecorations;  // each in the order of its list

private:
    Ptr<PersonalDecoInfo> TakeOwned(const SFSObject& border);
    void OnReceiveDecorationUpdate(const SFSObject& data);
    void OnWorn(PersonalDecoInfo& info);
    void MarkAsOnlyWorn(PersonalDecoInfo& info);
    void ShowPushedGround(int32_t id);
    void UpdateSkinDecoEffect();
    void Request(Command& command, Callback<SFSObject> apply, OnDone callback);
    OnDone WhileSkinStatusIsReplaced(OnDone callback);
    int32_t FestivalDecoration() const;
    void ShowPopupView();

    SerialDisposable mGroundChange;
    int64_t mNextRunOut = 0;  // of a skin whose effects count, in world seconds; 0: never
};

// The decorations of the player whose city is visited. They grant nothing.
class VisitPersonalDecoProvider : public PersonalDecoProvider {
public:
    using PersonalDecoProvider::PersonalDecoProvider;
    void Clear();

private:
    void OnLoaded() override {}
};
