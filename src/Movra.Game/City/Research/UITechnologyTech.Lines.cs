/*
 * Routes each connection as one or three straight segments, merges those that coincide, and then
 * fills one list with the segments and another with the corners. Positions come from the "pos"
 * entry in row 0 of each technology, converted with the same column count as the nodes. Nothing is
 * kept between calls, so each call works out all lines again from the table and the levels it is
 * given.
 */
namespace Movra.Game;

// Draws the lines between the technologies and their prerequisites. A line is lit if the prerequisite is met.
public partial class UITechnologyTech
{
    private const int LineWidth = 8, SameRowLift = 30;

    public static void LineList(JsonTree table, XList lineList, JsonTree? levels, XList pointList, int columns)
    {
        // Several connections can share a line segment or a corner. It is lit if one of the connections is.
        var (lines, points) = (new Dictionary<(Vector2 From, Vector2 To), bool>(), new Dictionary<Vector2, bool>());
        foreach (var (id, rows) in table.SubTrees())
        {
            // A prerequisite outside this table has no position here, so no line is drawn to it.
            foreach (var (prerequisite, level) in rows.Level(0).GetAmounts("need_tech")
                .Where(prerequisite => table.ContainsKey(prerequisite.Id)))
            {
                var position = PositionOf(id);
                var prerequisitePosition = PositionOf(prerequisite);
                var isLit = CheckLineActivity(levels, level, prerequisite);
                // Connections between different rows and columns bend halfway. From (0, 0) to
                // (100, -200) the middle is -100, and the path runs through (0, -100) and (100,
                // -100).
                var middle = (position.Y + prerequisitePosition.Y) / 2;
                Vector2[] path = position.X == prerequisitePosition.X ? [prerequisitePosition, position]
                    : position.Y == prerequisitePosition.Y
                        ? [prerequisitePosition + new Vector2(0, SameRowLift), position + new Vector2(0, SameRowLift)]
                    : [prerequisitePosition, new(prerequisitePosition.X, middle), new(position.X, middle), position];
                // Pairs each point with the next, so four points give three segments. Segments
                // merge only if both ends are equal and in the same order.
                foreach (var line in path.Zip(path.Skip(1)))
                    lines[line] = isLit || lines.GetValueOrDefault(line);
                // Leaves out both ends, so a straight path adds no corners.
                foreach (var corner in path[1..^1])
                    points[corner] = isLit || points.GetValueOrDefault(corner);
            }
        }
        // False sorts before true, so the lit segments come last in the list.
        lineList.Fill(lines.OrderBy(static line => line.Value), static (element, line) =>
        {
            var sprite = element.Need<Sprite>();
            // One side is 0 for a straight segment. A vertical one of length 100 becomes 8 wide
            // and 108 high, reaching half a line width past each end to fill the corners.
            var size = Vector2.Abs(line.Key.To - line.Key.From);
            sprite.SetSpriteName(line.Value ? "progress_huangxian" : "progresslanxian");
            (sprite.Width, sprite.Height) = ((int)size.X + LineWidth, (int)size.Y + LineWidth);
            element.Transform.LocalPosition = new Vector3((line.Key.From + line.Key.To) / 2, 0);
        });
        pointList.Fill(points, static (element, point) =>
        {
            element.GetComponent<Sprite>().SetSpriteName(point.Value ? "image_zhuangshi_2" : "image_zhuangshi_1");
            element.Transform.LocalPosition = new Vector3(point.Key, 0);
        });

        Vector2 PositionOf(string id)
        {
            var pos = table.SubTree(id + ".0.pos");
            XLordTechItem.ConfigPosTranToLocalPos(pos.GetInt("x"), pos.GetInt("y"), columns, out var x, out var y);
            return new Vector2(x, y);
        }
    }

    /// <summary>Whether the player has researched a technology up to at least the given level.</summary>
    public static bool CheckLineActivity(JsonTree? levels, int level, string id) =>
        levels is not null && levels.ContainsKey(id) && levels.GetInt(id) >= level;
}
