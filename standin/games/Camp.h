#pragma once

#include "protocol/game/Survival.h"
#include "standin/Session.h"

namespace Kas::Standin {

/// The rules of the ten days: people bring goods from where they are sent, goods become things, and people tire. They
/// live on the story's tables. All that changes is kept as values of the game, so that a save holds it.
class Camp {
 public:
  using Survival = Game::Survival;
  static constexpr int Days = 10;

  explicit Camp(Session& session);

  int GetDay() const { return Get(Key::CampDay); }  // from 1; 0 before it begins
  int GetCleanLevel() const { return Get(Key::CampClean); }
  bool IsClearing() const;  // whether that is an aim of the ten days
  void Begin();
  bool IsOver() const { return Get(Key::CampOver); }
  void End() { Set(Key::CampOver, "", 1); }  // its last words can still be read

  /// As the front end is told. A thing's number is its place in the table, a person's the same; both from 1.
  std::vector<Survival::Character> GetPeople(int item) const;
  std::vector<Survival::Item> GetItems() const;

  std::string_view GetPersonName(int person) const { return session_.GetName(people_.at(size_t(person - 1))); }
  int CountPlaces() const { return int(places_.size()); }
  const Line& GetPlace(int place) const { return *places_.at(size_t(place)); }

  void Send(size_t person, int place);
  bool IsMade(int item) const { return !goods_.at(size_t(item - 1)).Parts.empty(); }  // not found
  bool Make(int item);
  int CountMade() const;  // of what all ten days are for
  bool Give(int item, int person);
  /// What everybody brings home. Then it's the next day.
  std::vector<Survival::CollectItem> EndDay();

  bool HasNews() const;
  const Line* TakeNews();                            // an end that was reached, and that nobody was told of
  const Line* GetMorning() const;                    // what is said of this day
  const Line* GetEnd() const;                        // and of all ten
  static std::string_view GetRoom(const Line& end);  // where it's told, if not at home

 private:
  enum class Use { None, Strength, Carry, Clean, Goal };
  struct Goods {
    const Line* Row;
    int Place = -1;                               // where it is found,
    std::vector<std::pair<size_t, int>> Parts{};  // or what it is made of
    enum Use Use {};
  };
  std::vector<const Line*> GetRows(std::string_view table) const { return session_.Script.GetRows(table); }
  std::vector<std::pair<size_t, int>> ReadParts(const Line& row) const;  // of the goods
  const std::string& GetName(size_t goods) const { return goods_[goods].Row->Arguments[0]; }
  std::string Describe(const Goods& goods) const;

  int Get(Key::Name what, std::string_view of = "") const;
  void Set(Key::Name what, std::string_view of, int value);
  void Add(Key::Name what, std::string_view of, int more) { Set(what, of, Get(what, of) + more); }
  int Count(size_t goods) const { return Get(Key::CampHas, GetName(goods)); }
  int CountTools(enum Use use) const;

  bool IsEnough(size_t goods) const;
  bool IsAim(size_t goods) const;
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
