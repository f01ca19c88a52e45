using System.Collections;

namespace Movra.Game.Tests.World;

/// <summary>The other player of <see cref="TwoClientsTests"/>, within the real program. He names a field, and marches there when told to.</summary>
internal static class Neighbour
{
    public const string Stage = "neighbour", Field = "gathering at ", Go = "go ahead";

    /// <summary>The text of the alliance's chat that begins so, if there is one.</summary>
    public static string? Heard(string beginning) => GlobalManager.main_actor!.GetChatController()!.GetLines(ChatController.UnionChannel)
        .Select(line => line.GetString("content")).FirstOrDefault(text => text.StartsWith(beginning, StringComparison.Ordinal));

    public static void Say(string text) => GlobalManager.main_actor!.GetChatController()!.SendChat(ChatController.UnionChannel, text, null);

    public static IEnumerator Play()
    {
        yield return City.Road.Enter();
        var world = GlobalManager.main_actor!.GetWorldController()!;
        JsonTree? field = null;
        world.GetSearchResPos((int)MAP_TP.RES, 8, 1, reply => field = reply.GetSubJsonTree("pos"));
        yield return Wait.Until(() => field != null);
        var (x, y) = (field!.GetInt("x"), field.GetInt("y"));
        Say($"{Field}{x} {y}");
        yield return Wait.Until(() => Heard(Go) != null);
        world.ReqMarchOut(1, x, y, MARCH_TP.MARCH_TP_COLLECT, null, JsonTree.Parse("""{"soldier": [{"k": "S1", "v": "10"}]}"""));
    }
}
