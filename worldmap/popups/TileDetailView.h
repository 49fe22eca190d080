#pragma once
// What the pop-ups of all tiles share: the frame with title, favourite and place, up to eight buttons, and the wait for
// the tile's details. A pop-up's template is a `tilepopup` (content/parts/worldmap.views), and it opens so:
//
//   ShowBigMapView<BigMapResourceView>()->ShowField(model);  which begins with AttachTo(model, title)

#include "ui/alerts/UIAlertBody.h"
#include "ui/style/ButtonParts.h"
#include "worldmap/core/tiles/WorldMapTileDetailInfoController.h"

class BigMapTileViewTemplate : public UIItem {
public:
    std::string FavoriteName;
    std::string ShareInfo;  // empty: only the place is shared

    void AttachTo(const Ref<BaseTileModel>& model);
    void SetTitle(bool visible, const std::string& title);
    void SetLocation(bool visible, RapidVector2Int location);
    void SetDesc(bool visible, const std::string& desc);
    void SetIcon(bool visible, const std::string& spriteName);
    void SetButtonClose(bool visible) { mCloseButton->SetActive(visible); }
    void SetLineActive(bool isActive) { mLineImage->SetActive(isActive); }
    void SetFavoriteActive(bool isActive) { mFavoriteButton->SetActive(isActive); }
    void SetShareActive(bool isActive) { mShare->SetActive(isActive); }
    void SetBusyIndicatorVisible(bool visible);  // after half a second, and never again once it was hidden

    static std::string GetServerString();  // precedes a shared place; with a blank before it, except in the arena
    void SetShareInfo(const std::string& name, int32_t level = 0);  // 0: it has none

private:
    void OnBind(Binder& node) override;
    void OnClickFavorite();
    void OnClickShare();
    void ClosePopup();

    Ref<BaseTileModel> mModel;  // may be none, but all our pop-ups have one
    Ref<Node> mLineImage, mFavoriteButton, mCloseButton, mShare, mBusyIndicator;
    Ref<StyledText> mTitleText, mDescriptionText, mPlaceText;
    Ref<AdvancedImage> mIconImage;
    bool mHasStoppedWaiting = false;
};

// The pop-up's buttons, in rows that appear as they fill.
class ButtonGroup : public UIItem {
public:
    void Clear();
    Ptr<StyledButton> Add(const std::string& text, Callback<> click);  // none after the eighth

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;

    static constexpr int32_t buttonsPerRow = 2;
    StyledButtonGroup mButtons;
    RefList<Node> mRows;
    int32_t mCount = 0;
};

class TileDetailView : public UIAlertBody {
public:
    static WorldMapSystem& World() { return *Systems().WorldMap(); }
    const Ref<BaseTileModel>& CurTileModel() const { return mTileModel; }

    // The next button, by the key of its text. `action` takes the pop-up (TileDetailViewHelper.h), or nothing.
    template <class Action>
    Ptr<StyledButton> AddAction(const char* key, Action action) {
        if constexpr (std::is_invocable_v<Action>)
            return AddActionButton(key, {this, action});
        else
            return AddActionButton(key, {this, [this, action] { action(*this); }});
    }

protected:
    void OnBind(Binder& node) override;

    void AttachTo(const Ref<BaseTileModel>& model, const std::string& title);  // also the title of its favourite
    void AddScoutButton(const char* key);                                      // once his watchtower has scouts
    static bool IsLookAtCurrentBattleField();
    static void PlaySound(std::string_view name);
    static void PlayResourceSound(EnumWorldResourceType type);  // that a field or mine of it opens with
    static void MirrorLinesInArabic(Ptr<Node> lines);           // each a row of a caption and its value

    // Until the reply, the template's "Details" and the buttons are neither seen nor pressed.
    void SetWaitingVisible(bool visible);
    template <class Detail>
    void RequestDetail(Callback<Ref<Detail>> onDetail) {
        const auto onReply = [this, onDetail](const Ref<Detail>& detail) {
            if (!detail) return OnDetailFailed();
            SetWaitingVisible(false);
            onDetail(detail);
        };
        World().TileDetailInfoController().RequestTileDetail<Detail>(mTileModel, {this, onReply},
                                                                     {this, &TileDetailView::OnDetailFailed});
    }
    virtual void OnDetailFailed() { CloseAlert(); }

    Ref<BigMapTileViewTemplate> mTemplate;
    Ref<ButtonGroup> mButtons;  // none where the template has none

private:
    Ptr<StyledButton> AddActionButton(const char* key, Callback<> click);

    Ref<BaseTileModel> mTileModel;
    Ref<Node> mDetails;
    bool mIsWaiting = false;
};
