using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Adds the permanent buffs of the talents on the active talent page.</summary>
internal sealed class TalentsFeature : Feature
{
    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        player.Data["genius"].Amounts()
            .Select(talent => new Talents(player).RowsOf(talent.Id).Tree($"{talent.Amount}.buff_effect"));
}
