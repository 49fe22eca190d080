#pragma once
// The daily quiz.

#include "engine/core/Unbuilt.h"

inline void ShowQuestionnaireView() { Unbuilt(); }
