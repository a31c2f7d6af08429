/*
 * Registers the mesh list as the described field of MeshSetAsset.
 */
#include "game/assets/MeshSetAsset.h"

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

ENGINE_DESCRIBE(MeshSetAsset) {
  is.Fields<&MeshSetAsset::meshes>();
}
