using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class GiftAction : GameAction
{
    /// <summary>The diamond factory as its screen opens: materials, and what is being made.</summary>
    public void diamondGiftList()
    {
        var materials = Tables["diamond_factory"].SelectMany(row => row.Value.At("item").Amounts()).Select(item => item.Id).Distinct();
        Reply["my_gift"] = materials.Select(id => (id, Player.Owned(id))).Where(item => item.Item2 > 0).ToTree();
        Reply["end_time"] = Player.Data.Number("maincity.combine_diamond.end_time");
        Reply["type"] = Player.Data.Text("maincity.combine_diamond.type");
        Reply["today_get"] = 0;
        Reply["gift_list"] = new JsonArray();
    }
}
