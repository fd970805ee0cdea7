#include "engine/animation/Animator.h"
#include "engine/animation/Clip.h"
#include "engine/assets/Bundle.h"

namespace Kas {

static const AssetKind clips(".clip", LoadBundled<Clip, "clips/", ".xml">, AssetKind::OfPictures);
static const AssetKind animators(".animator", LoadBundled<AnimatorStates, "animators/", ".xml">, AssetKind::OfClips);

}  // namespace Kas
