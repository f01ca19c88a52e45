/*
 * Keeps one count per box in m_counts, which the cells and the buy button share. Draw builds a
 * cell for each box, and its slider and buttons all go through Choose, which limits the count,
 * stores it and refreshes the cell and the total price. A successful reply draws the list again,
 * which sets the counts back to 0.
 */
using static Movra.Game.ConfigManager;
using static Movra.Game.ItemTable;

namespace Movra.Game;

/// <summary>Sells the three kinds of gem boxes, in any combination.</summary>
public class UIBuyGemBox : ShopScreen
{
    private static readonly string[] s_boxes = ["GEM_BOX1", "GEM_BOX2", "GEM_BOX3"];

    private readonly JsonTree m_counts = new();

    public static void Show() => UIMgr.instance.ShowUI("BuyGemBoxUI");

    protected override void OnStart()
    {
        base.OnStart();
        // Sends a copy, because the controls and Draw keep changing m_counts.
        OnTap("BuyBtn", () => Player.Need<GemController>().BuyGemBox(m_counts.Clone(), _ =>
        {
            ShowMessage("word_PS");
            Draw();
        }));
    }

    protected override void Draw() => xWidget<XList>("list").Fill(s_boxes, (cell, id) =>
    {
        var slider = cell.GetWidget<Slider>("progress");
        // A negative limit would make Math.Clamp throw, as its maximum would be below 0.
        var limit = Math.Max(0, Row("item_sell", id).GetInt("D_num_limit"));
        cell.Name = id;
        cell.FillBox("vb", id, 0);
        cell.SetText("name", ItemName(id));
        cell.SetText("price", GetPrice(id));
        // Halves round to the even number: a share of 0.5 gives 2 for a limit of 5, and 4 for a
        // limit of 7.
        slider.Handlers.Add(share => Choose((int)MathF.Round(share * limit)));
        cell.OnTap("Add", () => Choose(m_counts.GetInt(id) + 1));
        cell.OnTap("Reduce", () => Choose(m_counts.GetInt(id) - 1));
        Choose(0);

        void Choose(int requestedCount)
        {
            var count = Math.Clamp(requestedCount, 0, limit);
            m_counts[id] = count.ToString(CultureInfo.InvariantCulture);
            // With a limit of 0, the divisor 1 yields 0 instead of NaN.
            slider.SetSilently((float)count / Math.Max(1, limit));
            cell.SetText("ItemCount", NameValue("word_number", NumberFormat.Fraction(count, limit)));
            cell.GetWidget<Button>("Add").SetEnabled(count < limit);
            cell.GetWidget<Button>("Reduce").SetEnabled(count > 0);
            SetText("NeedResNum", NumberFormat.Grouped(s_boxes.Sum(box => m_counts.GetInt(box) * GetPrice(box))));
        }
    });

    private static int GetPrice(string box) => Row("item_sell", box).GetInt("D_purchase");
}
