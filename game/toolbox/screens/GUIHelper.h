#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <vector>

#include "engine/scene/SceneObject.h"

// Updates a scrolling list with new records without rebuilding it. Views whose records still exist are refreshed, and
// the others are hidden. Records without a view are passed to the list's window.
namespace GUIHelper {

// A view that displays one record.
class IGUIListItem {
 public:
  virtual ~IGUIListItem() = default;
  virtual int RequestID() const = 0;  // id of the record
  virtual void Refill() = 0;          // shows the current data of the record
  virtual void Clean() = 0;
};

// The window that owns the list.
template <class V, class M>
class IScrollListController {
 public:
  virtual ~IScrollListController() = default;
  virtual bool CompareItems(const V& view, const M& record) const = 0;
  // Displays the record in a hidden view or in a new one.
  virtual void AddSingleViewItem(const M& record) = 0;
};

// Refreshes the views for which `takeRecord` finds a record, and hides the others. `takeRecord` also removes the record
// that it finds.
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

// Updates the list from records with ids. IGUIListItem::RequestID finds the record of a view.
template <class V, class M>
void UpdateGUIList(const std::map<int, M>& originalDict, const std::vector<engine::Ref<V>>& scrollViewItems,
                   IScrollListController<V, M>& scrollListCtrl) {
  std::map<int, const M*> rest;
  for (const auto& [id, record] : originalDict) rest.emplace(id, &record);
  RefillOrHide<V>(scrollViewItems, [&](const V& view) { return rest.erase(view.RequestID()) > 0; });
  for (const auto& [id, record] : rest) scrollListCtrl.AddSingleViewItem(*record);
}

// Updates the list from records without ids. IScrollListController::CompareItems finds the record of a view.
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
