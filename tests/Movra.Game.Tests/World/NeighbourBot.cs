using System.Collections;

namespace Movra.Game.Tests.World;

/// <summary>The other player of <see cref="TwoClientsTests"/>, within the real program.</summary>
/// <remarks>He names a field and marches there when told to; then he writes, asks for friendship, and blocks who has
/// blocked him.</remarks>
internal static class NeighbourBot
{
    public const string Stage = "neighbour", Field = "gathering at ", Go = "go ahead", Letter = "Shall we be friends?",
        Answer = "Gladly.";
    public const string Blocked = "likewise";

    /// <summary>The text of the alliance's chat that begins so, if there is one.</summary>
    public static string? Heard(string beginning) => Line(beginning)?.GetString("content");

    private static JsonTree? Line(string beginning) =>
        GlobalManager.main_actor!.GetChatController().GetLines(ChatController.UnionChannel)
            .Find(line => line.GetString("content").StartsWith(beginning, StringComparison.Ordinal));

    public static void Say(string text) =>
        GlobalManager.main_actor!.GetChatController().SendChat(ChatController.UnionChannel, text, null);

    public static IEnumerator Play()
    {
        yield return City.Bot.Enter();
        var world = GlobalManager.main_actor!.GetWorldController();
        JsonTree? field = null;
        world.GetSearchResPos((int)MAP_TP.RES, 8, 1, reply => field = reply.GetSubJsonTree("pos"));
        yield return Wait.Until(() => field != null);
        var (x, y) = (field!.GetInt("x"), field.GetInt("y"));
        Say($"{Field}{x} {y}");
        yield return Wait.Until(() => Heard(Go) != null);
        world.ReqMarchOut(1, x, y, MARCH_TP.MARCH_TP_COLLECT, null,
            JsonTree.Parse("""{"soldier": [{"k": "S1", "v": "10"}]}"""));

        var (player, ally) = (GlobalManager.main_actor!, Line(Go)!.GetString("uid"));
        var (friends, mail) = (player.Need<FriendController>(), player.Need<ZubEmailController>());
        player.GetUnionController().WriteEmailToOtherPlayer("", Letter, ally,
            _ => friends.FriendApply(ally, null, false));
        yield return Wait.Until(() =>
            friends.IsFriend(ally) && mail.GetMailRedNumByType(MailTab.Of(MailTab.Personal).RedType) > 0);
        mail.GetMailTypeAllData(MailTab.Personal, threads => Say(MailText.Body(threads.SubTrees().Single().Row)), true);
        yield return Wait.Until(() => !friends.IsFriend(ally));
        player.GetMainActorController().AddBlackMem(ally,
            () => Say(Heard(Go) == null ? Blocked : "still heard"), false);
    }
}
