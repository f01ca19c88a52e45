using Movra.Engine.Tests.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.World;

/// <summary>Plays with two allies on one server: this client, and the real program controlled by a bot.</summary>
public sealed class TwoClientsTests()
    : MapTapTest("""{"soldier_list": {"S1": {"soldier_id": "S1", "sum": 50, "curnum": 50}}}""", "mid")
{
    protected override bool HasNpcActivity => false;

    [WindowFact]
    public void Allies_talk_see_a_march_move_write_become_friends_and_block_each_other()
    {
        var world = EnterGame().GetWorldController();
        using var other = new SecondClient(NeighbourBot.Stage, Server.Address);
        WaitFor(() => NeighbourBot.FindMessage(NeighbourBot.FieldMessage) != null, 180);
        var field = Array.ConvertAll(
            NeighbourBot.FindMessage(NeighbourBot.FieldMessage)![NeighbourBot.FieldMessage.Length..].Split(' '),
            int.Parse);
        UIMain.Show(false);
        UIWorldMap.ShowAndMove(field[0], field[1], false, 0, null, null, true);
        WaitFor(() => world.GetMapGridData(1, field[0], field[1]) != null && LineMgr.instance != null);
        Assert.Null(LineMgr.instance!.GetLine("1"));

        NeighbourBot.Say(NeighbourBot.GoMessage);
        WaitFor(() => LineMgr.instance.GetLine("1") != null);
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
        Assert.Equal(NeighbourBot.LetterText, WaitForWidget("ReadPersonEmailUI", "said").Need<Label>().Text);
        WaitForWidget("ReadPersonEmailUI", "words").NeedInChildren<TextInput>().Text = NeighbourBot.AnswerText;
        Tap("ReadPersonEmailUI", "SendBtn");

        UIFriendList.Show(null);
        Tap("FriendListUI", "MgrBtn");
        Tap("FriendMgrUI", UIFriendMgr.s_APPLY_FIREND);
        Tap("FriendMgrUI", "AgreeBtn");
        WaitFor(() => friends.FriendCount == 1 && NeighbourBot.FindMessage(NeighbourBot.AnswerText) != null);

        UIChat.ShowUnion();
        Tap("ChatUI", "face");
        Tap("ChatInfoUI", "BlockBtn");
        PressOk();
        WaitFor(() => friends.FriendCount == 0 && NeighbourBot.FindMessage(NeighbourBot.AnswerText) == null);
        UIBlackList.Show();
        Screens.CloseUI("ChatUI");
        Tap("FriendMgrUI", "removeBlackBtn");
        WaitFor(() => NeighbourBot.FindMessage(NeighbourBot.BlockedMessage) != null);
    }
}
