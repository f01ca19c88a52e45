using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed partial class Player
{
    private const int AlchemySlots = 3;

    /// <summary>Essences go straight to the alchemist; those for which he has no free slot are lost.</summary>
    private void AddEssences(string id, long count)
    {
        var slots = Data.Need("alchemy_data");
        foreach (var slot in Enumerable.Range(1, AlchemySlots).Where(slot => slots.Text($"{slot}.id") == "").Take((int)count))
            slots[$"{slot}"] = new JsonObject { ["id"] = id };
        Touch("alchemy_data");
    }
}
