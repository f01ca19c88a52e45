using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A cell of the map and what stands on it. <see cref="Cells.Put"/> saves changes.</summary>
/// <param name="Data">"type" and "lv" of a resource, monster or lair, "id" of a wonder, and further values for some
/// kinds of cells.</param>
/// <param name="OwnerId">The lord whose castle or army stands there; 0 for none.</param>
/// <param name="AllianceId">The alliance that owns the fort, flag, mine or wonder; 0 for none.</param>
internal sealed record Cell(Place Place, CellKind Kind, JsonObject Data, long OwnerId = 0, long AllianceId = 0);
