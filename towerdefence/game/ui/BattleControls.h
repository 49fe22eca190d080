#pragma once
// Small things that move, for the templates of the battle's windows. No present one carries them.

#include "engine/ui/text/Text.h"
#include "engine/world/Camera.h"
#include "towerdefence/game/ui/Tool.h"

namespace TD {

// Coins that fly from the map to a point of their parent.
class FlyCoinCtrl : public Component {
public:
    Ref<Node> m_Template;
    float m_Speed = 1000, m_DelayFly = 1, m_DelayDisappear = 1;

    void Play(Ptr<Node> uiParent, const Vector3& worldPos, Ptr<Camera> worldCamera, Vector2 targetPos,
              Callback<> finishCall);
    void ListFields(Fields& f) override {
        f("coin", m_Template)("speed", m_Speed)("delayFly", m_DelayFly)("delayDisappear", m_DelayDisappear);
    }

private:
    Routine Fly(Ref<Node> coin, Vector2 start, Vector2 target, Callback<> finishCall);

    RefList<Node> mSpareCoins;
};

// Lines that rise and go. Their template has a text "tip", and a clip "tip_up".
class TipCtrl : public Component {
public:
    Ref<Node> m_TipTemplate;
    float m_AnimationTime = 2;

    Ptr<Node> AddTips(const std::string& content);
    void ListFields(Fields& f) override { f("tip", m_TipTemplate)("seconds", m_AnimationTime); }

private:
    Routine Show(Ref<Node> tip);

    RefList<Node> mSpareTips;
};

// Cooleddown lasts for a frame: the text is gone, and the callback follows.
enum class CDState { None = 0, InCooling = 1, Cooleddown = 2 };

// The seconds until a skill is ready again.
class SkillCDCtrl : public Component {
public:
    Ref<Text> m_NumberTxt;
    int32_t m_Slot = 0;
    Function<int32_t> OnUpdateCDCall;  // milliseconds
    Callback<int32_t> OnCDFinishCall;  // with the slot

    void StartPlay() { mState = CDState::InCooling; }
    void OnUpdate() override;
    void ListFields(Fields& f) override { f("text", m_NumberTxt)("slot", m_Slot); }

private:
    CDState mState = CDState::None;
};

// Shows a time in whole seconds.
class GameTimeCtrl : public Component {
public:
    Ref<Text> m_Text;
    float m_UpdateInterval = 1;
    std::string m_TextFormat;
    Function<int32_t> m_TextGetter;  // milliseconds

    void OnStart() override;
    void OnUpdate() override;
    void ListFields(Fields& f) override { f("text", m_Text)("interval", m_UpdateInterval)("format", m_TextFormat); }

private:
    double mLastUpdateTime = 0;
};

// How far a map's camera may go; nothing moves it.
class CameraConfig : public Component {
public:
    struct Data {
        float m_MinX = 0, m_MinY = 0, m_MaxX = 0, m_MaxY = 0, m_OrthSize = 0;
        void ListFields(Fields& f) {
            f("minX", m_MinX)("minY", m_MinY)("maxX", m_MaxX)("maxY", m_MaxY)("size", m_OrthSize);
        }
    };
    Data m_MinOrthSize, m_MaxOrthSize, m_CurOrthSize;
    float m_DefaultOrthSize = 0;

    void ListFields(Fields& f) override { f("min", m_MinOrthSize)("max", m_MaxOrthSize)("size", m_DefaultOrthSize); }
};

}  // namespace TD
