# A woken sheep saw the yawn roll down from the tower.
scene scenario_bg_hill_unlit.png scenario_title_3.png bgm010_scenario_tension_normal.ogg
enter left scenario_chara_fox.png "ヒバナ"
enter-facing right scenario_chara_sheep_asleep.png "モコ"
say left "もしもし、まだ 朝じゃないけど|起きてください。"
block
sparkle 236 240
cross-fade right scenario_chara_sheep.png 14
end-block
hop right
say right "ふわっ！ わたし、わたあめの|お店番を してたはず……"
say left "ねむる前に、なにか 見ませんでしたか？"
say right "見た見た！ やぐらの てっぺんから、|もくもくの あくびが|ころがって きたの。"
say right "ヤミさま、もう一年も|ねてないんですって。"
sway left
say left "一年も！|それは あくびも 出るよね。|いそごう、@username！"
curtain
