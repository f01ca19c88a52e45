/*
 * Turns the offer's type into a record prefix, a slogan and a hero with GetSeries, then reads the
 * pack id and end time under payment_first with that prefix. ShowInQueue queues the screen only if
 * the record's "_fn" flag is 0. Draw fills in the texts and the hero model, and leaves prices,
 * purchase and countdown to ShowOffer.
 */
using static Movra.Game.ConfigManager;
using static Movra.Game.ShopViews;

namespace Movra.Game;

/// <summary>
/// Offers a pack for new players. "H3" is a single pack, whereas "GIFT" and "H7" are series of packs.
/// </summary>
public class UIFirstStored : OfferScreen
{
    public static void ShowInQueue(string type)
    {
        // Without payment_first, the left side is null, which doesn't equal 0, so nothing is
        // shown.
        if (type is "H3" or "GIFT" or "H7"
            && Store.GetSubJsonTree("payment_first")?.GetInt(GetSeries(type).Record + "_fn") == 0)
            UIShowQueueMgr.instance.ShowUI("FirstStoredUI", JsonTree.Create("type", type));
    }

    protected override void Draw()
    {
        var (record, slogan, hero) = GetSeries(Args.GetString("type"));
        var pack = new Pack(Store.GetString($"payment_first.{record}_id"));
        var model = xWidget<XModelPreviewer>("quickModel");
        xWidget<Sprite>("FontSp").SetLangSprite(slogan);
        SetActive("FirstStoredDes", record == "quick");
        SetText("title", Text(pack.Row.GetString("name")));
        SetText("discount", $"{Math.Ceiling(pack.ValuePercent):N0}%");
        model.prefixAnimName = HeroController.GetHeroRandSkillActionName(hero) is { Length: > 0 } action
            ? action
            : "Win";
        model.PreviewModel(Row("hero", hero).GetString("res_path"), PackScreen.ModelScale, PackScreen.ModelRotation,
            "");
        // This end time is used as it is, whereas SecondsLeft would add the login time.
        ShowOffer(pack, SecondsUntil(Store.GetInt($"payment_first.{record}_last_time")), fliesIntoBag: false);
    }

    private static (string Record, string Slogan, string Hero) GetSeries(string type) => type switch
    {
        "H3" => ("ice", "word_slogen_DailyPack", "H3"),
        "H7" => ("h7", "word_slogen_Novice", "H7"),
        _ => ("quick", "word_slogen_SpeedBuild", "H13"),
    };
}
