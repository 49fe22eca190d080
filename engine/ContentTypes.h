#pragma once
// The engine's components and assets that content/ can name. A new one needs a line in the .cpp.

void AddEngineContentTypes();  // by Engine::Start
