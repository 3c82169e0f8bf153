# The guide hands over the last flame.
scene scenario_bg_festival.png scenario_title_1.png bgm010_scenario_tension_normal.ogg
stars
tell "まつりの夜になると、竜のヤミが|やぐらの上から 星をふらせます。"
tell "ところが今夜、空から おりてきたのは|とても大きな あくびでした。"
no-stars
quake
block
image back scenario_bg_festival_unlit.png 100 0 20
tint back 130 130 190 20
end-block
enter left scenario_chara_fox.png "ヒバナ"
hop left
say left "わっ、ちょうちんが ぜんぶ消えた！|みんなも 目をつぶったまま|ふらふら 歩いてるよ！"
enter-facing right scenario_chara_guide.png "ハルヴォース"
say right "あくびが うつったんだッ！|このままじゃ だれも起きねえ。"
say right "@username、|これが さいごの 灯だ。|やぐらの上まで とどけてくれッ！"
block
sparkle 160 250
tint back 255 255 255 30
end-block
say left "こんなに おおぜい、|どうするの？"
say right "さっきみたいに|こつんと ぶつかってやんな！|それが いちばん よく目がさめるぜ。"
hop left
say left "とくいだよ！|行こう、@username！"
curtain
