#pragma once
// What is shown over the buildings of a city. Each building's HomeBuildingHudMgr makes and removes them.

#include <optional>

#include "engine/core/SafeAction.h"
#include "ui/core/UIObject.h"

class BuildingLogic;
class BuildingMenuEntry;
class Image;
class QueueInfo;
enum class BtnEntryType;

// The ring of buttons around a selected building.
class HudBuildingMenu : public UIItem {
public:
    void ShowMenus(BuildingLogic& logic, const RefList<BuildingMenuEntry>& entries);  // the first eight
    void AddGuideHand();  // at the entry that the current quest jump points to

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void StayInTheOpen();
    void MoveCity(Vector2 shift);
    Vector2 InWorld(Vector2 point) const;
    Vector2 PartOfScreen(Vector2 point) const;
    Rect ButtonsArea() const;
    std::optional<Vector2> ShiftIntoTheOpen(const Rect& buttons) const;
    void TakeAlong(Vector2 shift);
    void HideBarsIn(const std::vector<Rect>& buttons);    // in the world; none: shows them all again
    void HideLevelsIn(const std::vector<Rect>& buttons);  // in parts of the screen; none: shows them all again
    bool TryAddGuideHand(BtnEntryType type);

    Weak<BuildingLogic> mBuilding;
    Ref<Node> mBackground, mBackImage, mButtonsPart;
    RefList<Node> mSlots;
    RefList<UIItem> mButtons;
    RefList<BuildingMenuEntry> mEntries;
    SerialDisposable mCameraShift;
    bool mHasMovedCity = false;
};

// What a tap on the building itself does with its bubble. If the bubble swallows the tap, the building isn't selected.
// No bubble has InvokeClickNoSwallow yet.
enum class BubbleTriggerTypeWhenTargetClick { DoNothing = 0, InvokeClickNoSwallow = 1, InvokeClickSwallow = 2 };
enum class BubbleStyleType { Golden = 0, Normal = 1, Lower = 2 };

class HudBuildingBubble : public UIItem {
public:
    static std::string& LatestBubbleName();  // by which the tutorial finds the newest one

    SafeAction<> CallBack;
    BubbleTriggerTypeWhenTargetClick TriggerType{};

    void SetIcon(const std::string& spriteName);
    void SetScale(float scale);  // of the icon
    void SetBubbleBgStyle(BubbleStyleType style);
    void SetBubbleBgVisiable(bool visible);   // with the icon, which lies on it
    void SetDOText(const std::string& text);  // typed letter by letter, shown for five seconds, then away for five
    void SetCustomRootName(int32_t type, int32_t pos, int32_t bubbleType);  // the building's type and place
    void BuildingClickNotify();                                             // the building itself was tapped

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnClick();
    void KeepHelpOnScreen();

    Ref<Image> mIcon, mBubble;
    Ref<Node> mHelpSupport;
    Ref<StyledText> mHelpText;
    Ref<UIItem> mGoldenEffect;
};

class HudBuildingProgressBar : public UIItem {
public:
    void StartWithQueue(const std::string& queueUuid);

private:
    void OnBind(Binder& node) override;
    void ShowProgress(const QueueInfo& queue);

    Ref<Node> mMessage;
    Ref<StyledText> mTimeText, mMessageText;
    Ref<Image> mProgress, mIconImage;
};

class HudBuildingName : public UIItem {
public:
    void SetBuildingName(const std::string& name);
    void ShowTime();  // the time left in the story book's event
    void HideTime();

private:
    void OnBind(Binder& node) override;
    void Tick();

    Ref<StyledText> mBuildingName, mTimeText;
};

class HudBuildingLock : public UIItem {
public:
    void SetUnlockString(const std::string& text);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mCondition;
};

class HudBuildingLevel : public UIItem {
public:
    void Refresh(int32_t level);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mLevelText;
};
