using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Puts essences into the alchemist's chests, where they are turned into goods. While all chests are full, new essences
/// wait.
/// </summary>
internal sealed class Alchemist(Player player)
{
    private const int ChestCount = 3;

    public JsonObject Chests => player.Data.GetOrAdd("alchemy_data");

    /// <summary>The number of essences that wait for a free chest, by their ids.</summary>
    private JsonObject WaitingEssences => player.ServerData.GetOrAdd("essences");

    public void Add(string essence, long count)
    {
        WaitingEssences[essence] = WaitingEssences.Long(essence) + count;
        FillChests();
        player.PushValue("alchemy_data");
    }

    public void FillChests()
    {
        foreach (var chest in Enumerable.Range(1, ChestCount).Where(chest => Chests.Text($"{chest}.id") == ""))
        {
            if (WaitingEssences.Amounts().FirstOrDefault() is not { Amount: > 0 } essence)
                break;
            Chests[$"{chest}"] = new JsonObject { ["id"] = essence.Id };
            if (essence.Amount > 1)
                WaitingEssences[essence.Id] = essence.Amount - 1;
            else
                WaitingEssences.Remove(essence.Id);
        }
    }
}
