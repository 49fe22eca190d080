/*
 * Fills three kinds of mini-map markers: one with a picture, one with a 3D model and one with a
 * kingdom's name. Their buttons are bound to small functions that look up mOnTap at the tap, so
 * the Init method can put in the callback after binding, and has to do so before the first tap.
 */
#include "worldmap/tools/minimap/MiniMapItems.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "ui/ViewParts.h"
#include "ui/display/ModelImage.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/kingdom/WorldMapServerListController.h"

void MiniMapItem::OnBind(Binder& node) {
    node("PointerImage", mPointerImage, [this] { mOnTap(); });
}

void MiniMapItem::InitMiniMapItem(EnumMiniMapType type, Callback<> onTap) {
    // Other kinds, such as NationWarWinner, keep the template's picture.
    static constexpr struct {
        EnumMiniMapType type;
        const char* sprite;
        // Used by the rows that give no scale of their own, such as Chief.
        float scale = 1;
    } icons[] = {{EnumMiniMapType::Self, "position_city", 1.5f},
                 {EnumMiniMapType::Chief, "position_lord"},
                 {EnumMiniMapType::Member, "position_alli"},
                 {EnumMiniMapType::Enemy, "position_enemy"},
                 {EnumMiniMapType::Shishi, "position_enemy"},  // "cksPointId": live servers may send such places
                 {EnumMiniMapType::Territory, "position_territory"},
                 {EnumMiniMapType::AllianceMark, "mark_flag", 0.8f},
                 {EnumMiniMapType::AllianceFriend, "position_friend", 1.5f}};
    mOnTap = std::move(onTap);
    for (const auto& icon : icons) {
        // If no row matches, neither the picture nor the scale is touched.
        if (icon.type != type) continue;
        mPointerImage->SetSprite(SpriteCollectionManager::GetSprite(icon.sprite));
        mPointerImage->GetNode()->SetLocalScale({icon.scale, icon.scale, 1});
    }
}

void MiniMap3DRawItem::OnBind(Binder& node) {
    node("RawImage", m3DRawImage);
    node("Button", [this] { mOnTap(); });
}

void MiniMap3DRawItem::InitMiniMapItem(const TileAsset& model, float scale, Callback<> onTap) {
    mOnTap = std::move(onTap);
    m3DRawImage->ViewType = EnumRTViewType::BIG_MAP_MONSTER;
    // An empty model leaves the image without a new one, but the marker still answers taps.
    if (model) m3DRawImage->ShowModel({model->Locator, model->AssetName}, {scale});
}

void MiniMapServerItem::OnBind(Binder& node) {
    node("NameText", mNameText);
    // Passes the marker itself, so that the receiver can read ServerListInfo from it.
    node("Button", [this] { mOnTap(this); });
}

void MiniMapServerItem::InitMiniMapServerItem(Ref<::ServerListInfo> info, Callback<MiniMapServerItem*> onTap) {
    ServerListInfo = std::move(info);
    mOnTap = std::move(onTap);
    // info has been moved from by now, so the name is read from the member, which must not be
    // null.
    mNameText->SetText(AsTyped(ServerListInfo->KingdomName()));
}
