/*
 * Holds one hero's comments as a copied list. CommentWindow keeps that list and the sorting, and
 * hands single lines to ContentComponent rows, which keep their own copy for the like button.
 */
#pragma once

#include "collection/hero_comments.h"
#include "data/hero/collection_args.h"
#include "engine/event_system.h"
#include "toolkit/component.h"
#include "toolkit/list.h"

namespace Orvane {

class ContentComponent final : public Component {
public:
    void OnConstruct() override;
    void Init(int heroId, const CommentLine& comment, int index);

private:
    int heroID = 0;
    CommentLine line;
};

/// What players say about one hero: to read, to like, to answer.
class CommentWindow final : public Component {
public:
    void OnConstruct() override;
    void OnShow();
    void OnHide() { events.Clear(); }
    void Init(const HeroStrategyArgs& args);

private:
    void Refresh(bool fromTop);
    void OnSend();

    int heroID = 0;
    // Set by Init from the player's level; OnSend tests it without asking again.
    bool canSendComment = false;
    HeroComments::Order order = HeroComments::Order::Hot;
    CommentFeed::Lines shown;
    Ref<List> list;
    EventScope events;
};

}  // namespace Orvane
