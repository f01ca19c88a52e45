using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Turns essences into goods. New essences go into free chests, or wait while all chests are full.</summary>
internal sealed class Alchemist(Player player)
{
    private const int Slots = 3;

    public JsonObject Chests => player.Data.GetOrAdd("alchemy_data");

    /// <summary>The number of essences that wait for a free chest, by their ids.</summary>
    private JsonObject Waiting => player.ServerData.GetOrAdd("essences");

    public void Add(string essence, long count)
    {
        Waiting[essence] = Waiting.Long(essence) + count;
        FillChests();
        player.PushValue("alchemy_data");
    }

    public void FillChests()
    {
        foreach (var chest in Enumerable.Range(1, Slots).Where(chest => Chests.Text($"{chest}.id") == ""))
        {
            if (Waiting.Amounts().FirstOrDefault() is not { Amount: > 0 } next)
                break;
            Chests[$"{chest}"] = new JsonObject { ["id"] = next.Id };
            if (next.Amount > 1)
                Waiting[next.Id] = next.Amount - 1;
            else
                Waiting.Remove(next.Id);
        }
    }
}
