# The friends will take turns. He lends them his strength.
scene scenario_bg_tower_unlit.png scenario_title_4.png bgm010_scenario_tension_normal.ogg
enter left scenario_chara_fox.png "ヒバナ"
enter-large right scenario_chara_dragon.png "ヤミ"
sway right
say right "うう…… 星を……|ふらせねば……"
say left "ぼくらが 交代で やるよ。|きょうは ぼく、あしたは シブキ。"
say right "おまえたちに できるのか？"
hop left
say left "やぐらに こつんと ぶつかれば……"
quake
sparkle 160 380
stars
say right "……ほう。わるくない。|ならば わしの 力を かそう。|からだは ひとねむり するがな。"
say left "あっ、さいごの 灯！|@username、|高く かかげて！"
talk back
block
sparkle 160 300
image back scenario_bg_tower.png 100 0 30
end-block
tell "灯は 風に のって ひろがり、|町じゅうの ちょうちんが|また ともりました。"
cross-fade right scenario_chara_dragon_asleep.png 24
tell "ヤミは 一年ぶりに 目をとじました。|けれど こぼれた星が いくつか、|遠くへ ころがって いったようです。"
curtain
