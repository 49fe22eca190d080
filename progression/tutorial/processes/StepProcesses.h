#pragma once
// What the kinds of steps do. A step is over when its routine ends, or sooner when something reports it as done; its
// routine is stopped then.

#include "progression/tutorial/core/GuideStepProperty.h"

class CameraEntity;

Routine StepProcess(Guide_Type_Enum kind, GuideStepProperty& step);
Routine CustomEventStepProcess(GuideStepProperty& step);

Routine UntilTheStepEnds();
Ptr<CameraEntity> GuidedCamera();  // none between scenes

Disposable ListenToPlugAnimation();    // for as long as the tutorial stands
struct HeroRecruitBoxAnimationEnd {};  // a message, of the recruiting's camera
