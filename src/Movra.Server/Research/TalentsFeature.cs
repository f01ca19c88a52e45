using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Talents are permanent buffs while their page is in use.</summary>
internal sealed class TalentsFeature : Feature
{
    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        player.Data["genius"].Amounts()
            .Select(talent => new Talents(player).RowsOf(talent.Id).Tree($"{talent.Amount}.buff_effect"));
}
