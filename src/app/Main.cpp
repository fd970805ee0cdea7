#include "engine/scene/Scene.h"

int main() {
  Kas::Scene::GetRoot();
  Kas::Scene::Step();
}
