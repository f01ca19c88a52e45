using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What stands on a place of the map. <see cref="Cells.Put"/> saves changes.</summary>
/// <param name="Data">"type" and "lv" of a resource, monster or lair, "id" of a wonder, and whatever else the rules of
/// its kind need.</param>
/// <param name="Owner">The lord whose castle or army stands there; 0 for none.</param>
/// <param name="Alliance">The alliance that owns the fort, flag, mine or wonder; 0 for none.</param>
internal sealed record Cell(Place Place, CellKind Kind, JsonObject Data, long Owner = 0, long Alliance = 0);
