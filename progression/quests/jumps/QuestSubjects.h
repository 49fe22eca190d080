#pragma once
// The names of the things that tasks are about, by the server's ids, whether he has them or not. Empty for
// unknown ids.

#include <string>

namespace QuestSubjects {

std::string Hero(const std::string& id);
std::string GuardPost(const std::string& id);
std::string Officer(const std::string& id);
std::string Plane(const std::string& id);
std::string Robot(const std::string& id);
std::string Resource(const std::string& id);
std::string Building(const std::string& id);  // by its type
std::string Skin(const std::string& id);
std::string Strength(const std::string& id);
std::string Research(const std::string& id);  // a stage of the research tree
std::string Event(const std::string& id);     // by its type

}  // namespace QuestSubjects
