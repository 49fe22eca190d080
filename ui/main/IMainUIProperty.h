#pragma once
// A piece of the main screen or of its More window. It decides where it belongs and whether it is visible. Its host
// creates it by its fragment (RegisterMainScreen) and places it.

#include "engine/reactive/ReactiveProperty.h"
#include "scene/core/SceneTypes.h"
#include "ui/controls/UIMainItems.h"

class UIRedPointDigital;
enum class QuestJumperPlayerEvent : int32_t;

class IMainUIProperty : public UIItem {
public:
    using SceneTypes = std::vector<SceneType>;
    static SceneTypes AtHome() { return {SceneType::Home}; }
    static SceneTypes HomeAndMap() { return {SceneType::Home, SceneType::BigMap}; }
    static SceneTypes Everywhere() { return {SceneType::Home, SceneType::BigMap, SceneType::TDBattle}; }

    explicit IMainUIProperty(SceneTypes scenes, QuestJumperPlayerEvent handType = {})
        : SceneTypeList(std::move(scenes)), GuideHandType(handType) {}

    const SceneTypes SceneTypeList;
    const QuestJumperPlayerEvent GuideHandType;  // jumps that wait for it point here
    Ref<Node> Host;                              // a node of its own on the main screen; none in the More window

    virtual bool VisibleCondition() const { return true; }  // asked before it is initialized, too
    void Refresh(SceneType scene);                          // by its host

protected:
    void UpdateVisibility();  // its condition may have changed

private:
    SceneType mScene = SceneType::None;
};

// A piece that is one button.
class MainEntryItem : public IMainUIProperty {
public:
    using IMainUIProperty::IMainUIProperty;

    Callback<> OnPressed;  // after its own action

protected:
    virtual void OnPress() = 0;
    void OnInitialize() override;
    void ShowCount(std::string_view badgePath, ReactiveProperty<int32_t> count);  // from now on
    Ptr<UIRedPointDigital> Badge(std::string_view path) const;
};
