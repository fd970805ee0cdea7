#pragma once

#include <array>

#include "engine/graphics/MeshData.h"
#include "engine/graphics/RenderTarget.h"
#include "engine/graphics/Renderer.h"

namespace Kas {

enum class Clearing { Nothing, Depth, Color };

/// A component beside a camera that changes or keeps its finished picture.
class PictureStep {
 public:
  virtual ~PictureStep() = default;
  virtual void PictureDrawn(Camera& camera) = 0;
};

/// Learns when any camera draws: to face it, or to change what all shaders see. What it does is for that picture.
class DrawWatcher : public Component {
 public:
  virtual void BeforeDrawing(Camera& camera) = 0;
  virtual void AfterDrawing(Camera&) {}

  void Enabled() override;
  void Disabled() override;

 private:
  friend class Camera;
  static inline std::vector<Ref<DrawWatcher>> all;
};

/// Draws the renderers of its layers, on the screen or into a target. It stands where its object's Transform says. One
/// that is disabled draws only when somebody calls Draw.
class Camera : public Component {
 public:
  FIELD(int, Order, 0);  // higher ones draw over lower ones
  FIELD(std::vector<Layer>, Layers);
  FIELD(Clearing, Clear, Clearing::Color);
  FIELD(Color, Background, 0, 0, 0, 1);
  FIELD(Rectangle, Viewport, 0, 0, 1, 1);  // in parts of the screen; what reaches beyond it is cut off
  FIELD(bool, IsOrthographic, false);
  FIELD(float, OrthographicSize, 5);  // half the height of what it sees
  FIELD(float, FieldOfView, 60);      // vertical, in degrees
  FIELD(float, Near, 0.3f);
  FIELD(float, Far, 1000);
  FIELD(bool, IsSmooth, false);  // edges, by four samples: then it draws apart, and its picture goes over what is there
  std::shared_ptr<RenderTarget> Target;  // none: the screen

  glm::mat4 GetView() const;  // from the world to the camera
  glm::mat4 GetProjection() const;
  float GetAspect() const;  // width / height of its viewport
  /// Pixels of the screen from the bottom left; z is the distance from the camera.
  Vector3 ScreenToWorld(Vector3 point) const;
  /// What an orthographic camera sees of the plane.
  Rectangle GetSeenArea() const;

  void Draw();
  bool HasDrawn() const { return !seen_.empty(); }  // whether its last picture showed anything of its own

  // While it draws:
  const glm::mat4& GetScreenMatrix() const { return screenMatrix_; }  // from the world
  const glm::vec3& GetEye() const { return eye_; }
  bool Sees(const Bounds& bounds, const glm::mat4& place) const;

  void UseTarget() const { RenderTarget::Use(Target.get(), GetSeenViewport()); }  // makes drawing go to its viewport
  /// All cameras that are on, after clearing the screen.
  static void DrawAll();

  void Enabled() override;
  void Disabled() override;

 private:
  glm::mat4 GetPlace() const;
  Rectangle GetSeenViewport() const { return GetCommon(Viewport, {0, 0, 1, 1}); }
  void ClearTarget() const;
  void DrawSeen();
  void DrawSmooth();

  struct Seen {
    bool IsSeeThrough;
    int Order;
    Kas::Queue Queue;
    float Distance;
    int SubOrder;
    Kas::Renderer* Renderer;
    size_t Part;
    bool operator<(const Seen& other) const;
  };
  void FindSeen();
  std::vector<Seen> seen_;  // from the first to the last drawn
  glm::mat4 screenMatrix_{1};
  glm::vec3 eye_{0};
  std::array<glm::vec4, 6> sides_;  // of what it sees; inside, a point's distance from each is above 0
  std::unique_ptr<RenderTarget> smooth_;
  static inline std::vector<Camera*> all;
};

}  // namespace Kas
