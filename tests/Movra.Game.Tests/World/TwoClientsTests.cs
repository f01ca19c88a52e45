/*
 * Runs one client inside the test and starts a second one, whose bot acts as an ally on the same
 * server. The two keep in step through messages: the test waits until it finds a text of the bot,
 * and sends GoMessage when the bot's march may appear. After the march, BefriendAndBlock works
 * with the mail and the friend request that have arrived from the other side.
 */
using Movra.Engine.Tests.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.World;

/// <summary>
/// Tests what two allies on one server see of each other. The test plays one of them, and a bot in a second client
/// process plays the other.
/// </summary>
public sealed class TwoClientsTests()
    : MapTapTest("""{"soldier_list": {"S1": {"soldier_id": "S1", "sum": 50, "curnum": 50}}}""", "mid")
{
    protected override bool HasNpcActivity => false;

    [WindowFact]
    public void Allies_talk_see_a_march_move_write_become_friends_and_block_each_other()
    {
        var world = EnterGame().GetWorldController();
        using var secondClient = new SecondClient(NeighbourBot.Scenario, Server.Address);
        WaitFor(() => NeighbourBot.FindMessage(NeighbourBot.FieldMessage) != null, 180);
        // The message is the constant followed by two numbers: a rest of "12 34" becomes [12, 34],
        // the x and y of the field. The constant must include whatever separates it from the
        // numbers, because int.Parse throws on an empty item.
        var field = Array.ConvertAll(
            NeighbourBot.FindMessage(NeighbourBot.FieldMessage)![NeighbourBot.FieldMessage.Length..].Split(' '),
            int.Parse);
        UIMain.Show(false);
        UIWorldMap.ShowAndMove(field[0], field[1], false, 0, null, null, true);
        WaitFor(() => world.GetMapGridData(1, field[0], field[1]) != null && LineMgr.instance != null);
        Assert.Null(LineMgr.instance!.GetLine("1"));

        NeighbourBot.Say(NeighbourBot.GoMessage);
        WaitFor(() => LineMgr.instance.GetLine("1") != null);
        // The line on the map is someone else's march, so the player's own queue must stay empty.
        Assert.Empty(world.marchQueueList);
        BefriendAndBlock();
    }

    private void BefriendAndBlock()
    {
        var player = GlobalManager.main_actor!;
        var friends = player.Need<FriendController>();
        WaitFor(() => friends.FriendApplyList.Count == 1);
        UIEmailMain.Show();
        Tap("EmailMainUI", "OwnEmail");
        Tap("EmailUI", "face");
        Assert.Equal(NeighbourBot.MailContent, WaitForWidget("ReadPersonEmailUI", "said").Need<Label>().Text);
        WaitForWidget("ReadPersonEmailUI", "words").NeedInChildren<TextInput>().Text = NeighbourBot.ReplyContent;
        Tap("ReadPersonEmailUI", "SendBtn");

        UIFriendList.Show(null);
        Tap("FriendListUI", "MgrBtn");
        Tap("FriendMgrUI", UIFriendMgr.s_APPLY_FIREND);
        Tap("FriendMgrUI", "AgreeBtn");
        WaitFor(() => friends.FriendCount == 1 && NeighbourBot.FindMessage(NeighbourBot.ReplyContent) != null);

        UIChat.ShowUnionChannel();
        Tap("ChatUI", "face");
        Tap("ChatInfoUI", "BlockBtn");
        PressOk();
        // The reply that the wait above found must disappear again, together with the friendship.
        WaitFor(() => friends.FriendCount == 0 && NeighbourBot.FindMessage(NeighbourBot.ReplyContent) == null);
        UIBlackList.Show();
        Screens.CloseUI("ChatUI");
        Tap("FriendMgrUI", "removeBlackBtn");
        // The bot's next message counts as proof that the block is lifted, so it is awaited after
        // the removal.
        WaitFor(() => NeighbourBot.FindMessage(NeighbourBot.BlockedMessage) != null);
    }
}
