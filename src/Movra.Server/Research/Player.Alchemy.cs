using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class Player
{
    private const int AlchemySlots = 3;

    /// <summary>Essences without a chest, by their ids.</summary>
    private JsonObject WaitingEssences => Own.Need("essences");

    /// <summary>Fills the alchemist's free chests.</summary>
    public void PlaceEssences()
    {
        var chests = Data.Need("alchemy_data");
        foreach (var chest in Enumerable.Range(1, AlchemySlots).Where(chest => chests.Text($"{chest}.id") == ""))
        {
            if (WaitingEssences.Amounts().FirstOrDefault() is not { Amount: > 0 } next)
                break;
            chests[$"{chest}"] = new JsonObject { ["id"] = next.Id };
            if (next.Amount > 1)
                WaitingEssences[next.Id] = next.Amount - 1;
            else
                WaitingEssences.Remove(next.Id);
        }
    }

    /// <summary>Essences go straight to the alchemist, and wait while his chests are full.</summary>
    private void AddEssences(string id, long count)
    {
        WaitingEssences[id] = WaitingEssences.Number(id) + count;
        PlaceEssences();
        PushValue("alchemy_data");
    }
}
