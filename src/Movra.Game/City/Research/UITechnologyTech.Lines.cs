namespace Movra.Game;

// Draws the lines between each node of the tree and its prerequisites. A line is lit if the prerequisite is met.
public partial class UITechnologyTech
{
    private const int LineWidth = 8, SideLift = 30;

    public static void LineList(JsonTree table, XList lineList, JsonTree? levels, XList pointList, int columns)
    {
        // Branches can share parts of lines and corners. A shared part is lit if one of its branches is.
        var (lines, points) = (new Dictionary<(Vector2 From, Vector2 To), bool>(), new Dictionary<Vector2, bool>());
        foreach (var (id, rows) in table.SubTrees())
        {
            foreach (var (need, level) in rows.Level(0).GetAmounts("need_tech")
                .Where(need => table.ContainsKey(need.Id)))
            {
                var position = PositionOf(id);
                var needPosition = PositionOf(need);
                var lit = CheckLineActivity(levels, level, need);
                var middle = (position.Y + needPosition.Y) / 2;
                Vector2[] path = position.X == needPosition.X ? [needPosition, position]
                    : position.Y == needPosition.Y
                        ? [needPosition + new Vector2(0, SideLift), position + new Vector2(0, SideLift)]
                    : [needPosition, new(needPosition.X, middle), new(position.X, middle), position];
                foreach (var line in path.Zip(path.Skip(1)))
                    lines[line] = lit || lines.GetValueOrDefault(line);
                foreach (var corner in path[1..^1])
                    points[corner] = lit || points.GetValueOrDefault(corner);
            }
        }
        lineList.Fill(lines.OrderBy(static line => line.Value), static (element, line) =>
        {
            var sprite = element.Need<Sprite>();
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

    public static bool CheckLineActivity(JsonTree? levels, int level, string id) =>
        levels is not null && levels.ContainsKey(id) && levels.GetInt(id) >= level;
}
