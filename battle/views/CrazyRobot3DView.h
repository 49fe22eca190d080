#pragma once
// A robot's 3D model, shown in an image. Bind it over a `model` of a template: mRobot->ShowRobot("101").

#include "ui/display/ModelImage.h"

class CrazyRobot3DView : public ModelImage {
public:
    CrazyRobot3DView() { ViewType = EnumRTViewType::CRAZY_ROBOT_UI; }
    void ShowRobot(const std::string& robotId);  // shows nothing for an unknown id
};
