#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <vector>

#include "engine/scene/SceneObject.h"

// Brings a scrolling list in line with fresh records without building it anew: the views of records that are still
// there are refilled, the others hidden, and what has no view yet is handed to the list's window.
namespace GUIHelper {

// A view: a component that shows one record.
class IGUIListItem {
 public:
  virtual ~IGUIListItem() = default;
  virtual int RequestID() const = 0;  // the record's id
  virtual void Refill() = 0;          // shows again what the record says now
  virtual void Clean() = 0;
};

// The window that owns the list.
template <class V, class M>
class IScrollListController {
 public:
  virtual ~IScrollListController() = default;
  virtual bool CompareItems(const V& view, const M& record) const = 0;
  // Gives the record a view: a hidden one or a new one.
  virtual void AddSingleViewItem(const M& record) = 0;
};

// Refills the views for which `takeRecord` finds and takes away a record.
template <class V>
void RefillOrHide(const std::vector<engine::Ref<V>>& scrollViewItems, const std::function<bool(const V&)>& takeRecord) {
  for (const engine::Ref<V>& view : scrollViewItems) {
    if (takeRecord(*view)) {
      view->Refill();
    } else {
      view->Clean();
      view->Owner().SetActive(false);
    }
  }
}

// Records by their ids.
template <class V, class M>
void UpdateGUIList(const std::map<int, M>& originalDict, const std::vector<engine::Ref<V>>& scrollViewItems,
                   IScrollListController<V, M>& scrollListCtrl) {
  std::map<int, const M*> rest;
  for (const auto& [id, record] : originalDict) rest.emplace(id, &record);
  RefillOrHide<V>(scrollViewItems, [&](const V& view) { return rest.erase(view.RequestID()) > 0; });
  for (const auto& [id, record] : rest) scrollListCtrl.AddSingleViewItem(*record);
}

// Records that the window itself tells apart.
template <class V, class M>
void UpdateGUIList(const std::vector<M>& originalList, const std::vector<engine::Ref<V>>& scrollViewItems,
                   IScrollListController<V, M>& scrollListCtrl) {
  std::vector<const M*> rest;
  for (const M& record : originalList) rest.push_back(&record);
  RefillOrHide<V>(scrollViewItems, [&](const V& view) {
    const auto found =
        std::ranges::find_if(rest, [&](const M* record) { return scrollListCtrl.CompareItems(view, *record); });
    if (found == rest.end()) return false;
    rest.erase(found);
    return true;
  });
  for (const M* record : rest) scrollListCtrl.AddSingleViewItem(*record);
}

}  // namespace GUIHelper
