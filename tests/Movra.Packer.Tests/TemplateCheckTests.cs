/*
 * Checks that packing compares templates and tables with the sprites, texts, sounds, parts and
 * components that they name. Each test writes content with deliberate mistakes beside correct
 * uses, packs it once and compares the complete list of faults, so a false alarm fails the test as
 * well. The expected line numbers count from the first line of each text, so inserting a line into
 * the content shifts them.
 */
using Movra.Engine;
using Movra.Engine.Templates;
using Movra.Engine.Widgets;

namespace Movra.Packer.Tests;

public sealed class TemplateCheckTests : IDisposable
{
    private readonly ContentFolder _content = new();

    /// <summary>
    /// Makes NeedyScreen known, so that templates can name it. The test runner makes a new instance
    /// for each test, so this is called once per test and has to bear repetition.
    /// </summary>
    public TemplateCheckTests() => ComponentTypes.AddAssembly(typeof(TemplateCheckTests).Assembly);

    public void Dispose() => _content.Dispose();

    [Fact]
    public void EachMistakeIsReportedWithItsFileAndLine()
    {
        _content.Write("languages.json", """["English"]""").Write("texts/a.json", """{"word_ok": ["OK"]}""")
            .Write("art/ui.xml", """<atlas><box name="frame"/></atlas>""")
            .Write("UI/parts/card.xml", """
                <template icon="frame">
                  <widget>
                    <sprite image="{icon}"/>
                    <sprite image="torn"/>
                    <slot name="lid"/>
                  </widget>
                </template>
                """)
            .Write("UI/Good.xml",
                """<template><panel><label name="list" text="@word_ok"/><NeedyScreen/></panel></template>""")
            .Write("UI/Bad.xml", """
                <template>
                  <panel>
                    <card icon="gone"/>
                    <label text="@word_no"/>
                    <button sound="sound/silence"/>
                    <label colour="FFFFFF"/>
                    <NoSuchThing/>
                    <carton/>
                    <card><into slot="ldi"><widget/></into></card>
                  </panel>
                </template>
                """)
            .Write("UI/Needy.xml", """
                <template>
                  <panel>
                    <NeedyScreen/>
                    <widget name="list"/>
                  </panel>
                </template>
                """);
        // Sorted, so that the order in which templates are checked does not matter.
        var faults = _content.Pack().Errors.Select(f => $"{Path.GetFileName(f.File)}({f.Line}) {f.Message}")
            .Order().ToList();
        // A wrong value is reported where it is given: "gone" in Bad.xml, although the sprite that
        // uses it is in card.xml. "torn" stands in the part itself and is reported there once,
        // although Bad.xml uses the part twice. An unknown name with a capital is taken for a
        // component, another one for an element or part.
        Assert.Equal(
            [
                "Bad.xml(3) there is no sprite \"gone\"",
                "Bad.xml(4) there is no text \"@word_no\"",
                "Bad.xml(5) there is no sound \"sound/silence\"",
                "Bad.xml(6) label has no setting colour",
                "Bad.xml(7) there is no component NoSuchThing",
                "Bad.xml(8) there is no element or part carton",
                "Bad.xml(9) card has no slot \"ldi\"",
                "Needy.xml(3) \"list\" needs a Label for NeedyScreen",
                "card.xml(4) there is no sprite \"torn\"",
            ], faults);
    }

    [Fact]
    public void TablesNameOnlyPicturesAndTextsThatExist()
    {
        _content.Write("art/ui.xml", """<atlas><box name="coin"/></atlas>""").Write("tables/item.json", """
            {
              "{1..3}": { "iconName": "coin" },
              "4": { "iconName": "coyn" },
              "5": { "rows": { "describe": "item_desc" } },
              "6": { "name": "item_name_6" }
            }
            """);
        Assert.Equal([(3, "there is no sprite \"coyn\""), (4, "there is no text \"item_desc\""),
                (5, "there is no text \"item_name_6\"")],
            _content.Pack().Errors.Select(f => (f.Line, f.Message)));
    }

    /// <summary>
    /// Exists only for the templates above. It needs a child named list that has a Label.
    /// </summary>
    [RequiresChild("list", typeof(Label))]
    public sealed class NeedyScreen : Component;
}
