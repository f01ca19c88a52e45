using System.Collections;

namespace Movra.Game.Tests.World;

/// <summary>Controls the second player of <see cref="TwoClientsTests"/>, in a client process of its own.</summary>
/// <remarks>
/// The bot says in the chat where it will gather, and sends its army there when the other player answers. Then it
/// writes a mail and asks for friendship. After the other player has blocked it, it blocks the other player too.
/// </remarks>
internal static class NeighbourBot
{
    public const string Scenario = "neighbour", FieldMessage = "gathering at ", GoMessage = "go ahead",
        MailContent = "Shall we be friends?",
        ReplyContent = "Gladly.";
    public const string BlockedMessage = "likewise";

    /// <summary>Returns the first message in the alliance's chat that begins with the given text, or null.</summary>
    public static string? FindMessage(string prefix) => FindMessageEntry(prefix)?.GetString("content");

    private static JsonTree? FindMessageEntry(string prefix) =>
        GlobalManager.main_actor!.GetChatController().GetMessages(ChatController.UnionChannel)
            .Find(line => line.GetString("content").StartsWith(prefix, StringComparison.Ordinal));

    public static void Say(string text) =>
        GlobalManager.main_actor!.GetChatController().SendChat(ChatController.UnionChannel, text, null);

    public static IEnumerator Play()
    {
        yield return City.Bot.EnterCity();
        var world = GlobalManager.main_actor!.GetWorldController();
        JsonTree? field = null;
        world.GetSearchResPos((int)MAP_TP.RES, 8, 1, reply => field = reply.GetSubJsonTree("pos"));
        yield return Wait.Until(() => field != null);
        var (x, y) = (field!.GetInt("x"), field.GetInt("y"));
        Say($"{FieldMessage}{x} {y}");
        yield return Wait.Until(() => FindMessage(GoMessage) != null);
        world.ReqMarchOut(1, x, y, MARCH_TP.MARCH_TP_COLLECT, null,
            JsonTree.Parse("""{"soldier": [{"k": "S1", "v": "10"}]}"""));

        var (player, ally) = (GlobalManager.main_actor!, FindMessageEntry(GoMessage)!.GetString("uid"));
        var (friends, mailController) = (player.Need<FriendController>(), player.Need<ZubEmailController>());
        player.GetUnionController().WriteEmailToOtherPlayer("", MailContent, ally,
            _ => friends.FriendApply(ally, null, false));
        yield return Wait.Until(() =>
            friends.IsFriend(ally)
            && mailController.GetMailRedNumByType(MailTab.FindByType(MailTab.Personal).RedType) > 0);
        mailController.GetMailTypeAllData(MailTab.Personal, threads =>
            Say(MailText.GetBody(threads.SubTrees().Single().Row)), true);
        yield return Wait.Until(() => !friends.IsFriend(ally));
        player.GetMainActorController().AddBlackMem(ally,
            () => Say(FindMessage(GoMessage) == null ? BlockedMessage : "still heard"), false);
    }
}
