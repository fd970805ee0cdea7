#pragma once

#include "standin/BookTables.h"
#include "standin/Menus.h"

namespace Kas::Standin {

/// The handbook as lists that the core draws, for players with a controller: for them, the front end shows no pages.
class PlainBook : BookTables {
 public:
  explicit PlainBook(Menus& menus) : BookTables(menus.GetSession()), menus_(menus) {}

  void Open();  // also offers saves, settings and the title
  void OpenLog();
  bool OpenMap();  // returns whether the player travels
  /// Lets the player choose a clue, and returns its row; null if they want to hear the question again. Begins at
  /// `next`, and sets it to the row after the chosen one, so that a player who only ever confirms gets to all of them.
  const Line* AskForClue(std::string_view question, const Line*& next);

  // Lists that others use, too. Their entries can outlive this object.
  using Entries = Menus::Entries;
  Entries GetSkills();  // marks those that are worn; in title 2, they cost tokens
  Entries GetPeople();  // those whom the player has met

 private:
  Entries GetContents();
  Entries GetClues();
  Entries GetGifts();
  Entries GetRules();
  Entries GetHelp() const;  // for the running game, or for reading
  void OpenMatchbox();
  Entries GetPetActions(Pet& pet);  // what the player can do for the pet

  std::string DescribePerson(const std::string& person) const;
  std::string DescribePlace(const Line& place) const;
  bool HasPicture(const std::string& person) const;
  void HideText();

  Menus& menus_;
  const Line* chosenGift_ = nullptr;  // a gift to hand over once the book is closed
};

}  // namespace Kas::Standin
