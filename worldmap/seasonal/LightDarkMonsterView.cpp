/*
 * Shows a field monster with its type and, at a press of the go button, sends a march to it
 * directly, with no march view in between. What it shows comes from the tile and its configuration
 * row, so ShowFieldMonster fills everything in one pass.
 */
#include "worldmap/seasonal/LightDarkMonsterView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/troops/formations/FormationContext.h"
#include "config/combat/MonsterTables.h"
#include "ui/ViewParts.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/popups/BigMapMonsterView.h"

void BigMapLightDarkMonsterView::Open(const Ref<FieldMonsterTileModel>& monster) {
    ShowBigMapView<BigMapLightDarkMonsterView>()->ShowFieldMonster(monster);
}

void BigMapLightDarkMonsterView::OnBind(Binder& node) {
    MonsterTileView::OnBind(node);
    node("Monster/MonsterTypeRoot/MonsterTypeImage", mTypeImage);
    node("Monster/MonsterTypeRoot/MonsterTypeName", mTypeText);
    Ref<StyledButton> go;
    node("NameText", mNameText)("Bottom/mBtnGo", go, &BigMapLightDarkMonsterView::OnClickGo);
    go->SetInteractable(IsLookAtCurrentBattleField());
}

void BigMapLightDarkMonsterView::ShowFieldMonster(const Ref<FieldMonsterTileModel>& monster) {
    // A monster without a row opens no pop-up.
    const auto row = Field_Monster_FancyConfig::GetDataById(monster->MonsterId);
    // The type's key is used twice below, for the text and for the sprite, so a new type needs
    // both under the same key.
    const std::string name = Lang::GetString(std::string(row->Name)), type = BigMapMonsterView::TypeKeyOf(*row);
    ShowMonster(monster, "", name, row->Level);
    // The favorite's name carries the level too: a Wolf of level 7 becomes "Wolf Lv.7".
    mTemplate->FavoriteName = Format("{0} Lv.{1}", name, row->Level);
    ShowModel(WorldMapRenderCacheManager::GetFieldMonsterBodyRenderAssetInfo(row->Id));
    mNameText->SetText(Lang::GetString("lightdark25", name));  // "{0} would like a word with you."
    mTypeText->SetText(Lang::GetString(type));
    mTypeImage->SetSprite(SpriteCollectionManager::GetSprite(type));
}

void BigMapLightDarkMonsterView::OnClickGo() {
    using enum EnumMarchMethodType;
    // The target is read from this view, so the march is sent before the view closes.
    World().MarchController().SendMarch(CurTileModel(),
                                        Make<FormationContext>()->BuildContext(MethodLightDarkTouchFieldMonster));
    CloseAlert();
}
