#pragma once
// The window of a contested building: its state, its holder and the place of the holder's city, and its rewards. It is
// empty until the game server has answered.

#include "ui/bars/UIActionBarBaseView.h"
#include "worldmap/contested/ContestedTile.h"
#include "worldmap/core/tiles/TileModels.h"

class UIPlayerHead;

class ContestedTileStatusView : public UIActionBarBaseView {
public:
    explicit ContestedTileStatusView(const std::string& name = "contestedtilestatusview") {
        SetAsset("bigmapview/prefab/" + name + ".assetbundle");
    }

    // What the replies about all kinds of buildings have in common.
    struct Holder {
        std::string Uid, Name, Pic, AllianceName, AllianceIcon;
        int32_t PicVer = 0;
        int64_t Pid = 0;  // the location of the holder's city; 0: unknown

        explicit Holder(const SFSObject& reply);
    };

protected:
    void Ask(const Ref<HaveOwnerTileModel>& tile, const std::string& title);
    virtual void Show(const SFSObject& reply) = 0;  // calls the functions below, and fills the rest
    virtual ContestState TileState() const;         // asked anew each second
    void ShowHolder(const Holder& holder);
    void ShowKingdom(const std::string& name);  // or the name of another owner
    void ShowFacts(const std::string& text);

    void OnCreateProvider() override;
    void OnBind(Binder& node) override;

private:
    void ShowState();
    void OnClickPlace();

    Ref<HaveOwnerTileModel> mTile;
    int64_t mHolderPlace = 0;
    Ref<Node> mContent, mVacantMark, mAlliance, mFacts;
    Ref<StyledText> mKingdomNameText, mKingdomStateText, mHolderNameText, mHolderPlaceText, mAllianceNameText,
        mFactsText;
    Ref<CountdownLabel> mKingdomTimeText;
    Ref<AdvancedImage> mAllianceIcon;
    Ref<UIPlayerHead> mPlayerHead;
};
