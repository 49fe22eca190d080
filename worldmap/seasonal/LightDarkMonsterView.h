#pragma once
// The pop-up of the monster in a mission of light and dark: somebody is sent there, but no troops fight.

#include "worldmap/popups/MonsterTileView.h"

class BigMapLightDarkMonsterView : public MonsterTileView {
public:
    static void Open(const Ref<FieldMonsterTileModel>& monster);

private:
    void OnBind(Binder& node) override;
    void ShowFieldMonster(const Ref<FieldMonsterTileModel>& monster);
    void OnClickGo();

    Ref<AdvancedImage> mTypeImage;
    Ref<StyledText> mNameText, mTypeText;
};
