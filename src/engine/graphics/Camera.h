#pragma once

#include <array>

#include "engine/graphics/MeshData.h"
#include "engine/graphics/RenderTarget.h"
#include "engine/graphics/Renderer.h"

namespace Kas {

enum class Clearing { Nothing, Depth, Color };

/// A component on the same object as a camera, which changes or copies the camera's finished picture.
class PostProcessor {
 public:
  virtual ~PostProcessor() = default;
  virtual void PictureDrawn(Camera& camera) = 0;
};

/// A component that is called before and after each camera draws. It can turn its object towards that camera, for
/// example, or set values that all shaders read while the camera draws.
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

/// Draws the renderers of its layers, on the screen or into a target, as seen from its object's Transform. A disabled
/// camera draws only when Draw is called.
class Camera : public Component {
 public:
  FIELD(int, Order, 0);  // higher ones draw over lower ones
  FIELD(std::vector<Layer>, Layers);
  FIELD(Clearing, Clear, Clearing::Color);
  FIELD(Color, Background, 0, 0, 0, 1);
  FIELD(Rectangle, Viewport, 0, 0, 1, 1);  // in fractions of the screen; what reaches beyond it is cut off
  FIELD(bool, IsOrthographic, false);
  FIELD(float, OrthographicSize, 5);  // half the height of what it sees
  FIELD(float, FieldOfView, 60);      // vertical, in degrees
  FIELD(float, Near, 0.3f);
  FIELD(float, Far, 1000);
  FIELD(bool, IsSmooth, false);  // smooths edges: first draws into its own texture, with four samples for each pixel
  std::shared_ptr<RenderTarget> Target;  // where the camera draws; none for the screen

  glm::mat4 GetView() const;  // from the world to the camera
  glm::mat4 GetProjection() const;
  float GetAspect() const;  // width / height of its viewport
  /// Converts a point on the screen to the world. It is in pixels from the bottom left; z is its distance from the
  /// camera.
  Vector3 ScreenToWorld(Vector3 point) const;
  /// Returns the part of the x-y plane that an orthographic camera shows.
  Rectangle GetVisibleArea() const;

  void Draw();
  bool HasDrawn() const { return !visibleParts_.empty(); }  // whether its last picture had anything to draw

  // Valid only while the camera draws:
  const glm::mat4& GetScreenMatrix() const { return screenMatrix_; }  // from the world to clip space
  const glm::vec3& GetEye() const { return eye_; }
  bool Sees(const Bounds& bounds, const glm::mat4& world) const;

  void UseTarget() const { RenderTarget::Use(Target.get(), GetVisibleViewport()); }  // makes drawing go to the viewport
  /// Clears the screen, then draws all enabled cameras.
  static void DrawAll();

  void Enabled() override;
  void Disabled() override;

 private:
  glm::mat4 GetWorldMatrix() const;
  Rectangle GetVisibleViewport() const { return Intersect(Viewport, {0, 0, 1, 1}); }
  void ClearTarget() const;
  void DrawVisibleParts();
  void DrawSmooth();

  struct VisiblePart {
    bool IsTransparent;
    int Order;
    DrawQueue Queue;
    float Distance;
    int SubOrder;
    Kas::Renderer* Renderer;
    size_t Part;
    bool operator<(const VisiblePart& other) const;
  };
  void FindVisibleParts();
  std::vector<VisiblePart> visibleParts_;  // from the first to the last drawn
  glm::mat4 screenMatrix_{1};
  glm::vec3 eye_{0};
  std::array<glm::vec4, 6> frustumPlanes_;  // the planes around what it sees; points inside have positive distances
  std::unique_ptr<RenderTarget> smoothTarget_;
  static inline std::vector<Camera*> all;
};

}  // namespace Kas
