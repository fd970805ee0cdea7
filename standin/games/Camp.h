#pragma once

#include "protocol/game/Survival.h"
#include "standin/Session.h"

namespace Kas::Standin {

/// The rules of the camp, a survival mode of ten days: people bring goods from where they are sent, things are made
/// from goods, and people tire. The story's tables define the rest. All that changes is stored as values of the game,
/// so that saves have it.
class Camp {
 public:
  using Survival = Game::Survival;
  static constexpr int Days = 10;

  explicit Camp(Session& session);

  int GetDay() const { return Get(Key::CampDay); }  // from 1; 0 before it begins
  int GetCleanLevel() const { return Get(Key::CampClean); }
  bool HasCleaningGoal() const;  // whether cleaning up is an aim of the camp
  void Begin();
  bool IsOver() const { return Get(Key::CampOver); }
  void End() { Set(Key::CampOver, "", 1); }  // only its last words are left to read

  /// The front end's lists. People and things are numbered as in the tables, from 1 on.
  std::vector<Survival::Character> GetPeople(int item) const;
  std::vector<Survival::Item> GetItems() const;

  std::string_view GetPersonName(int person) const { return session_.GetName(people_.at(size_t(person - 1))); }
  int CountPlaces() const { return int(places_.size()); }
  const Line& GetPlace(int place) const { return *places_.at(size_t(place)); }

  void Send(size_t person, int place);
  /// Whether it is made, rather than found somewhere.
  bool IsCraftable(int item) const { return !goods_.at(size_t(item - 1)).Parts.empty(); }
  bool Make(int item);
  int CountMade() const;  // how many of the things that the camp is for were made
  bool Give(int item, int person);
  /// Ends the day, and returns what everybody brings home.
  std::vector<Survival::CollectItem> EndDay();

  bool HasNews() const;
  const Line* TakeNews();                            // an end that was reached, but not announced yet
  const Line* GetMorning() const;                    // what is said this morning
  const Line* GetEnding() const;                     // how the camp has ended
  static std::string_view GetRoom(const Line& end);  // the room in which an end is told; empty for the home

 private:
  enum class Use { None, Strength, Carry, Clean, Goal };
  struct Goods {
    const Line* Row;
    int Place = -1;                               // where it is found,
    std::vector<std::pair<size_t, int>> Parts{};  // or what it is made of
    enum Use Use {};
  };
  std::vector<const Line*> GetRows(std::string_view table) const { return session_.Script.GetRows(table); }
  std::vector<std::pair<size_t, int>> ReadParts(const Line& row) const;  // what it is made of
  const std::string& GetName(size_t goods) const { return goods_[goods].Row->Arguments[0]; }
  std::string Describe(const Goods& goods) const;

  int Get(Key::Name prefix, std::string_view name = "") const;
  void Set(Key::Name prefix, std::string_view name, int value);
  void Add(Key::Name prefix, std::string_view name, int change) { Set(prefix, name, Get(prefix, name) + change); }
  int Count(size_t goods) const { return Get(Key::CampHas, GetName(goods)); }
  int CountTools(enum Use use) const;

  bool IsEnough(size_t goods) const;
  bool IsGoal(size_t goods) const;
  bool CanMake(size_t goods) const;
  bool IsReached(const Line& end) const;
  bool IsNews(const Line& end) const;
  void Bring(int person, std::map<size_t, int>& found);

  Session& session_;
  std::vector<std::string> people_;
  std::vector<const Line*> places_;
  std::vector<Goods> goods_;
};

}  // namespace Kas::Standin
