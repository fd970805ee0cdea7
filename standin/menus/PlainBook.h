#pragma once

#include "standin/BookTables.h"
#include "standin/Menus.h"

namespace Kas::Standin {

/// What the handbook holds, as lists that the core draws: for players with a controller, where the front end shows no
/// pages.
class PlainBook : BookTables {
 public:
  explicit PlainBook(Menus& menus) : BookTables(menus.GetSession()), menus_(menus) {}

  void Open();  // with saves, settings and the way back to the title
  void OpenLog();
  bool OpenMap();  // true: the player travels
  /// That the player hands over; none is the question, to hear it again. Begins at "next", and tells what follows the
  /// chosen one, so that whoever just reads on comes through all of them.
  const Line* AskForClue(std::string_view question, const Line*& next);

  // Parts of it that have a place elsewhere, too, and outlive the book
  using Entries = Menus::Entries;
  Entries GetSkills();  // those that are worn say so; the second title's cost tokens
  Entries GetPeople();  // whom the player has met

 private:
  Entries GetContents();
  Entries GetClues();
  Entries GetGifts();
  Entries GetRules();
  Entries GetHelp() const;  // for what is running
  void OpenMatchbox();
  Entries GetDeeds(Pet& pet);  // what can be done for it

  std::string DescribePerson(const std::string& person) const;
  std::string DescribePlace(const Line& place) const;
  bool HasPicture(const std::string& person) const;
  void HideText();

  Menus& menus_;
  const Line* given_ = nullptr;  // to whom the player speaks, once the book is closed
};

}  // namespace Kas::Standin
