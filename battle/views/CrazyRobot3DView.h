#pragma once
// A robot as a model in a flat image. It is bound over a `model` of a template: mRobot->ShowRobot("101").

#include "ui/display/ModelImage.h"

class CrazyRobot3DView : public ModelImage {
public:
    CrazyRobot3DView() { ViewType = EnumRTViewType::CRAZY_ROBOT_UI; }
    void ShowRobot(const std::string& robotId);  // nothing for an unknown one
};
