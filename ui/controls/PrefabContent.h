#pragma once
// Preset controls whose parts lie under their child "PrefabContent". A template needs to contain only the control:
// missing parts are created.

#include "engine/core/Disposable.h"
#include "ui/controls/ControlBizRegister.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/style/StyledText.h"

class PrefabContentUIBehavior : public Component {
public:
    virtual void BindingComponents() {}
    virtual void CleanBindingComponents() {}

    void OnStart() override { BindingComponents(); }
    void OnDestroy() override { CleanBindingComponents(); }
};

// A player's picture. Its version says which: below 0 the template's, 0 the common one, below a million one that he
// uploaded, from there on the portrait of a hero.
class UIPlayerHead : public PrefabContentUIBehavior {
public:
    void SetPlayerInfo(const std::string& newPlayerId, int32_t newPicVersion = -1, bool thumbnailHead = true);
    void SetOverrideSprite(Ptr<Sprite> sp);  // any other picture; without one it keeps the last
    void SetOffest(bool flag);               // true: a wider border; nobody calls it yet
    Ptr<AdvancedImage> ImgHead();
    const std::string& PlayerId() const { return mPlayerId; }
    int32_t PicVersion() const { return mPicVersion; }

    void BindingComponents() override;
    void CleanBindingComponents() override;
    void OnGrown() override;
    void ListFields(Fields& f) override { f("playerId", mPlayerId)("picVersion", mPicVersion); }

private:
    void MakeParts();
    void RefreshHead();
    void ShowDefault();

    std::string mPlayerId;
    int32_t mPicVersion = -1;
    bool mThumbnailHead = false, mIsContextDirty = false;
    DisposableGroup mDisposables;
    Ref<AdvancedImage> mFrame, mHead;
};

class UIBusyIndicator : public PrefabContentUIBehavior {
public:
    float AnglePerSecond = -300;
    Ptr<Sprite> GetSprite() const { return mIndicator ? mIndicator->GetSprite() : nullptr; }
    void SetSprite(Ptr<Sprite> sprite);

    void BindingComponents() override;
    void CleanBindingComponents() override { mIndicator = nullptr; }
    void OnGrown() override;
    void OnUpdate() override;
    void ListFields(Fields& f) override { f("anglePerSecond", AnglePerSecond); }

private:
    Ref<AdvancedImage> mIndicator;
};

// The red badge with the number of pending things. It hides at 0.
class UIRedPointDigital : public PrefabContentUIBehavior {
public:
    enum class EnumPresentMode { WithDigital = 0, NoDigital = 1 };
    friend ENUM_NAMES(EnumPresentMode, WithDigital, NoDigital);
    enum class EnumTrimMode { None = 0, Max99 = 1, Max50 = 2, Max999 = 3 };
    friend ENUM_NAMES(EnumTrimMode, None, Max99, Max50, Max999);

    int32_t Digital() const { return mDigital; }
    void SetDigital(int32_t count);
    bool HasDigital() const { return mDigital > 0; }
    void SetHasDigital(bool has) { SetDigital(has ? 1 : 0); }
    void SetPresentMode(EnumPresentMode mode);
    void SetTrimMode(EnumTrimMode mode);  // only tests call it
    std::string GetTextByCurrentTrimMode() const;

    void BindingComponents() override;
    void CleanBindingComponents() override { mDigitalText = nullptr; }
    void OnGrown() override;
    void ListFields(Fields& f) override { f("presentMode", mPresentMode)("digital", mDigital)("trimMode", mTrimMode); }

private:
    void MakeParts();
    void Refresh();

    EnumPresentMode mPresentMode = EnumPresentMode::WithDigital;
    EnumTrimMode mTrimMode = EnumTrimMode::None;
    int32_t mDigital = 0;
    Ref<StyledText> mDigitalText;
};
