#include "ui/alerts/EffectLevelsAlert.h"

#include "ui/ViewParts.h"

namespace {

class CrazyRobotWeaponEffectItem : public UIItem {
public:
    void Binding(const std::pair<int32_t, std::string>& level) {
        mLblLevel->SetText(Format("Lv.{0}", level.first));
        mLblValue->SetText(level.second);
    }

private:
    void OnBind(Binder& node) override { node("mLblLevel", mLblLevel)("mLblValue", mLblValue); }

    Ref<StyledText> mLblLevel, mLblValue;
};

}  // namespace

void CrazyRobotWeaponEffectInfoAlert::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("Top/mIcon", mIcon)("Top/mLblDesc", mLblDesc)("mEffects", mEffects);
}

void CrazyRobotWeaponEffectInfoAlert::SetData(const std::string& title, const std::string& content,
                                              const std::string& icon, const OrderedMap<int32_t, std::string>& values) {
    mTitle->SetText(title);
    mLblDesc->SetText(content);
    mIcon->SetHotImageId(icon);
    std::vector<std::pair<int32_t, std::string>> levels;
    for (const auto& [level, value] : values) levels.emplace_back(level, value);
    ShowItems<CrazyRobotWeaponEffectItem>(mEffects, levels);
}
