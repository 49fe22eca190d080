#pragma once
// The pop-up of a monster in the fields: troops march on it, or planes strike it at once.

#include "worldmap/popups/MonsterTileView.h"

class ModelImage;
class TwoIconNumberButton;
struct Field_Monster_FancyConfigLine;

class BigMapMonsterView : public MonsterTileView {
public:
    BigMapMonsterView();
    ~BigMapMonsterView() override;
    static void Open(const Ref<FieldMonsterTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void InitBigMapMonsterView(const Ref<FieldMonsterTileModel>& monster, const Field_Monster_FancyConfigLine& row);
    void UpdateStamina(int32_t stamina);
    void RefreshAppendText();
    void CheckAndSetMonsterType();
    void CheckAndSetMonsterBuff(Ptr<Zodiac> zodiac);
    void CheckAndSetAirplane();
    void ClickUsePower();
    void ClickRightButton();

    Ref<FieldMonsterTileModel> mMonster;
    const Field_Monster_FancyConfigLine* mRow = nullptr;
    int32_t mMarchNeedStamina = 0;
    std::string mAirplaneItemUuid;  // empty: the strike is free

    Ref<ModelImage> mMonster3D;
    Ref<AdvancedImage> mMonsterTypeImage;
    Ref<StyledText> mMonsterTypeName, mStaminaText, mAppendText;
    Ref<Node> _BuffNode;
    Ref<Slider> mTiliSlider;
    Ref<IconNumberButton> mLeftButton;
    Ref<TwoIconNumberButton> mRightButton;
};
