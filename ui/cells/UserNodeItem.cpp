#include "ui/cells/UserNodeItem.h"

#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/ui/Selectable.h"
#include "player/models/PlayerModel.h"
#include "ui/controls/PrefabContent.h"

namespace {
constexpr const char* commonHead = "g044";
constexpr int32_t heroPictures = 1'000'000;  // versions from here on name a hero
}  // namespace

UserNodeItem::UserNodeItem() {
    SetName("UserNodeItem");
    SetAsset("uiactionbarviews/prefab/usernodeitem.assetbundle");
}

void UserNodeItem::OnBind(Binder& node) {
    node("Head/m_playerBG", _m_playerBG, &UserNodeItem::OnClick);
    node("Head/m_pic", mImgHead);
    node("Head/m_stamineBar", mStamineBarSlider);
    node("Head/CCNode/m_level", mTxtLevel);
    node("mRedPoint", mRedPointRedPoint);
}

void UserNodeItem::OnInitGuideObjIdentify() { Guide.AddIdentify(_m_playerBG, {32}); }

void UserNodeItem::SetupContent(const Ref<CurrentPlayerModel>& model) {
    Disposables().Clear();
    model->Level.Subscribe({this, [this](int32_t level) { mTxtLevel->SetText(std::to_string(level)); }})
        .AddTo(Disposables());
    model->Stamina
        .Subscribe({this, [this, most = model->StaminaMax](
                              int32_t stamina) { mStamineBarSlider->SetValue(most > 0 ? double(stamina) / most : 0); }})
        .AddTo(Disposables());
    ShowHead(model->Uid, model->PicVer);
}

void UserNodeItem::ShowHead(const std::string& uid, int32_t picVer) {
    mImgHead->SetOverrideSprite(nullptr);
    mImgHead->SetSprite(SpriteCollectionManager::GetSprite(commonHead));
    if (PlayerHeadSpec::HasCustomizedPicture(picVer)) {
        if (Ref<IPlayerHeadBiz> heads = ControlBizRegister::PlayerHead())
            heads->AsynLoadHead({uid, picVer, true}, {mImgHead, &Image::SetOverrideSprite}).AddTo(Disposables());
    } else if (Ref<IHeroHeadBiz> heroes = ControlBizRegister::HeroHead(); heroes && picVer >= heroPictures) {
        heroes->LoadHeroHead(picVer % heroPictures, mImgHead).AddTo(Disposables());
    }
}

void UserNodeItem::SetRedPoint(bool has) { mRedPointRedPoint->SetHasDigital(has); }
